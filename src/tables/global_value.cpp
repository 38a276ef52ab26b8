#include "tables/global_value.h"

#include "platform/words.h"
#include "tables/common.h"

int64_t globalValue(GlobalValue first, int64_t next) {
    if (const auto row = g_tab<TAB_GlobleValue>(first + next)) return row->Value;
    report({"no global value ", first + next});
    return 0;
}
