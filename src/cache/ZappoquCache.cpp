#include "cache/ZappoquCache.h"

#include "frame/numbers.h"
#include "proto/voltrix.h"

Module<ZappoquState> ZappoquCache;

template <class Answer>
void ZappoquState::follow() {
    on([this](const Answer& told) { info = {told.find_count, told.free_count, told.refresh_cost, told.voltrix_flag}; });
}

ZappoquState::ZappoquState() {
    follow<voltrix::MSG_VOLTRIX_INFO_RESP>();
    follow<voltrix::MSG_VOLTRIX_FIND_RESP>();
    follow<voltrix::MSG_VOLTRIX_REFRESH_RESP>();
    follow<voltrix::MSG_VOLTRIX_AWARD_RESP>();
}

int64_t ZappoquState::found(int64_t flag) {
    int64_t count = 0;
    for (int64_t cell = 1; cell <= CELLS; cell++) count += g_isFinishByIndex(flag, cell);
    return count;
}
