// The client asks whether an analytics event counts. All do except purchases: it has reported these with their amounts.
#include "proto/analytics.h"

#include "practice/rules.h"

namespace practice {
static const Handler event([](Session&, const analytics::MSG_ANALYTICS_EVENT_REQ& request,
                              analytics::MSG_ANALYTICS_EVENT_RESP& answer) {
    answer.name = request.name;
    answer.counts = request.name.rfind("Buy ", 0) != 0;
});
}  // namespace practice
