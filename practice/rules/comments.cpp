// Players' comments on a kind of hero. Every board begins with a few comments of computer players.
#include "kit/blank.h"
#include "practice/people.h"
#include "practice/rules.h"
#include "practice/rules/vip.h"
#include "proto/comment.h"
#include "tables/global_value.h"
#include "tables/hero.h"

namespace practice {

using Board = std::vector<comment::Comment>;
static const Shared<std::map<int64_t, Board>> boards("comments");  // only boards that a role has changed
static const Kept<std::set<int64_t>> voted("comment votes");
static constexpr int64_t IDS = 1000;  // a comment's id is the hero's config id * IDS + number
static constexpr int64_t ERR_NO_WORDS = 2308, ERR_VIP = 2309;
static constexpr size_t MOST_LETTERS = 300, MOST_COMMENTS = 60;  // MOST_LETTERS in bytes

static Board boardOf(Session& session, int64_t configid) {
    require(g_tab<TAB_Hero>(configid), ERR_NO_HERO);
    if (const auto known = boards(session).find(configid); known != boards(session).end()) return known->second;
    static constexpr const char* OPINIONS[] = {
        "前期就靠这位推图，练了不亏。",         "突破之后技能全开，完全是另一个英雄了。",
        "放在后排更安全，记得配个坦克。",       "造型太可爱了，强不强都要练！",
        "升星材料好难凑，不过十星之后真的强。", "格斗道场里很好用，先手非常重要。",
        "和同阵营的英雄一起上，加成很可观。"};
    Board board;
    const auto& others = people(session.serverid);
    for (size_t i = 0; i < 5 && !others.empty(); i++) {
        const size_t pick = size_t(configid) + i * 3;
        const Person& who = others[pick * 7 % others.size()];
        board.push_back({.id = uint32_t(configid * IDS + int64_t(i)),
                         .playerid = uint32_t(who.id),
                         .playerlv = uint32_t(who.lv),
                         .playername = who.name,
                         .context = OPINIONS[pick % std::size(OPINIONS)],
                         .praise = int64_t(pick * 37 % 90),
                         .tread = int64_t(pick % 7),
                         .create_time = session.now() - int64_t(i + 1) * DAY});
    }
    return board;
}

static Board seenBy(Session& session, Board board) {
    for (comment::Comment& one : board) one.state = int64_t(voted(session).count(one.id));
    return board;
}

static const Handler list([](Session& session, const comment::MSG_COMMENT_LIST_REQ& request,
                             comment::MSG_COMMENT_LIST_RESP& answer) {
    answer.comment = seenBy(session, boardOf(session, request.configid));
});
static const Handler write([](Session& session, const comment::MSG_COMMENT_CREATE_REQ& request,
                              comment::MSG_COMMENT_CREATE_RESP& answer) {
    require(vipLevel(session) >= globalValue(COMMENT_VIP), ERR_VIP);
    require(!isBlank(request.content) && request.content.size() <= MOST_LETTERS, ERR_NO_WORDS);
    Board board = boardOf(session, request.configid);
    const player::Player& me = session.role->player;
    const int64_t serial = board.empty() ? 0 : (board.back().id + 1) % IDS;
    board.push_back({.id = uint32_t(request.configid * IDS + serial),
                     .playerid = uint32_t(me.id),
                     .playerlv = uint32_t(me.lv),
                     .playername = me.name,
                     .context = request.content,
                     .create_time = session.now()});
    if (board.size() > MOST_COMMENTS) board.erase(board.begin());
    answer.comment = seenBy(session, boards(session)[request.configid] = board);
});
static const Handler vote([](Session& session, const comment::MSG_COMMENT_DO_REQ& request,
                             comment::MSG_COMMENT_DO_RESP& answer) {
    Board board = boardOf(session, request.commentid / IDS);
    const auto one =
        std::find_if(board.begin(), board.end(), [&](const auto& other) { return other.id == request.commentid; });
    require(one != board.end() && voted(session).insert(request.commentid).second);
    ++(request.praise ? one->praise : one->tread);
    answer.comment = *one;
    answer.comment.state = 1;
    boards(session)[request.commentid / IDS] = board;
});
}  // namespace practice
