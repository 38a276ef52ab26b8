#include "kit/players.h"

#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "kit/follow.h"
#include "kit/stand.h"
#include "proto/topcompetition.h"
#include "proto/zone.h"
#include "tables/player.h"

void drawTitle(Node& plate, int64_t title) {
    const auto row = g_tab<TAB_RoleTitle>(title);
    plate.setVisible(row->TitlesIcon != 0).setText(row->s_Name);
}

void drawPlayer(Node& panel, const PlayerCard& card, Fn look) {
    const auto level = [own = card.own, given = card.level] { return own ? g_player.lv : given; };
    const auto power = [own = card.own, lineup = card.lineup, given = card.power] {
        return own ? ownPower(lineup) : given;
    };
    if (Node* name = panel.role("name")) name->setText(card.name);
    if (Node* label = panel.role("level"))
        follow(*label, level, [label](int64_t now) { label->setText(levelText(now)); });
    if (Node* label = panel.role("power")) follow(*label, power, [label](int64_t now) { label->setText(now); });
    if (Node* server = panel.role("server")) server->setVisible(!card.server.empty()).setText({"(", card.server, ")"});
    if (Node* guild = panel.role("guild")) guild->setText(card.guild.empty() ? g_getStrById(517 /*无*/) : card.guild);
    if (Node* plate = panel.role("title")) drawTitle(*plate, card.title);
    Node *const head = panel.role("head"), *const figure = panel.role("figure");
    if (head)
        follow(*head, level,
               [head, face = card.head, frame = card.frame](int64_t now) { g_setPlayerIcon(*head, face, frame, now); });
    constexpr float FIGURE_HEIGHT = 640;  // at scale 1
    if (figure) figure->clear();
    if (figure && card.model) stand(*figure, card.model, std::max(figure->arrangement().height, 100.f) / FIGURE_HEIGHT);
    for (Node* tapped : {head, figure})
        if (tapped) tapped->onTap(look).setTouchable(bool(look));
}

static void open(LookedPlayer player, const std::string& linedes) {
    Value args{{"data", std::make_shared<LookedPlayer>(std::move(player))}};
    g_closeDlgWithName("UIChatAdd");
    g_openDlgWithName("UIChatAdd", DlgManager::_border, linedes.empty() ? args : args.with("linedes", linedes));
}

static LookedPlayer looked(const AnyRecord& answer) {
    const AnyRecord record = answer.part({"rivallist"}).value_or(answer);
    LookedPlayer player{readTeam(record)};
    if (player.totems.empty()) player.totems = answer.all<totem::Totem>({"totem"});
    if (record.has("linetype")) player.linetype = record.number({"linetype"});
    player.toprank = record.number({"toprank"});
    player.here = record.part({"actor"}).value_or(record).has("instance") && player.who.instance == g_player.instance;
    return player;
}

// Sends the request for the screen where the player has tapped somebody. If he leaves that screen or opens another one
// before the answer comes, no card opens.
template <class Answer, class Request>
static void askFor(const Request& request, std::function<void(const Answer&)> show) {
    submitFrom(g_manager->cause.screen, typeOf(&request), &request, std::move(show), {});
}

template <class Answer, class Request>
static void askByZoneId(const Request& request, const std::string& linedes) {
    askFor<Answer>(request, [linedes](const Answer& answer) { open(looked(answer), linedes); });
}

void lookAt(const PlayerCard& card, Among among, const std::string& linedes) {
    if (among == Among::Zone)
        return askByZoneId<zone::MSG_ZONE_ARENA_LOOK_RESP>(zone::MSG_ZONE_ARENA_LOOK_REQ{.playerid = card.zoneId},
                                                           linedes);
    if (among == Among::Supreme)
        return askByZoneId<topcompetition::MSG_TOPCOMPETITION_LOOK_RESP>(
            topcompetition::MSG_TOPCOMPETITION_LOOK_REQ{.id = card.zoneId}, linedes);
    const bool toWord = among == Among::OtherServers;
    const bool byWord = !card.instanceWord.empty();  // the answer has only a number for his server instance
    askFor<player::MSG_PLAYER_LOOK_RESP>(
        player::MSG_PLAYER_LOOK_REQ{
            .playerid = card.id, .instance = card.instance, .linetype = 1, .instancename = card.instanceWord},
        [toWord, byWord, linedes](const player::MSG_PLAYER_LOOK_RESP& answer) {
            LookedPlayer player = looked(answer);
            player.toWord = toWord;
            if (byWord) player.here = player.who.serverId == g_player.serverid;
            open(std::move(player), linedes);
        });
}

static const Answer look("players.look", [](const Value& who) -> Value {  // g_look_other_player
    lookAt({.id = who[0].toInt(), .instance = who[1].toInt()});
    return {};
});

std::string lastSeenText(int64_t offtime, int64_t now) {
    if (!offtime) return g_getStrById(278 /*在线*/);
    const int64_t passed = now - within(offtime, 0, now);
    if (passed < 5 * MINUTE) return g_getStrById(319 /*刚刚*/);
    if (passed < HOUR) return Words{passed / MINUTE, g_getStrById(320 /*分钟前*/)}.text;
    if (passed < DAY) return Words{passed / HOUR, g_getStrById(279 /*小时前*/)}.text;
    if (passed < 3 * DAY) return Words{passed / DAY, g_getStrById(280 /*天前*/)}.text;
    return dayText(offtime);
}

void drawLastSeen(Node& label, int64_t offtime) {
    label.setText(lastSeenText(offtime, g_server_time)).setColor(offtime ? Color{191, 191, 191} : Color{20, 203, 93});
}
