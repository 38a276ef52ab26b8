#include "practice/rules/rankings.h"

namespace practice {

static const Handler ranks([](Session& session, const ranking::MSG_RANKING_INFO_REQ& request,
                              ranking::MSG_RANKING_INFO_RESP& answer) {
    std::optional<std::vector<ranking::Ranker>> list;
    OnRanking::run(session, request.rank, list);
    answer.ranker = list ? *list : session.world.canned<ranking::MSG_RANKING_INFO_RESP>(request).ranker;
});
}  // namespace practice
