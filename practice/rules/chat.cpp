// The chat. Lines are sent back and to the other clients. Computer players chat, too, and answer private lines.
#include "proto/chat.h"

#include "practice/rules.h"
#include "practice/rules/rankings.h"

namespace practice {
namespace {
using namespace chat;
constexpr int64_t WORLD = 1, ALL_SERVERS = 2, GUILD = 3, SYSTEM = 4, PRIVATE = 5, PROVINCE = 7;
constexpr int64_t ERR_NO_GUILD = 1034;

constexpr const char* CHATTER[] = {"新来的，先去召唤大厅看看。",       "今天的友情点记得互相赠送呀",       "#15#",
                                   "无限之塔卡住了，有没有阵容推荐？", "前排放坦克，后排带一个治疗就稳了", "#11#",
                                   "刚刚十连出了五星，太开心了！",     "道场有人来切磋吗？点我头像就行"};
constexpr const char* REPLIES[] = {"你好呀，很高兴认识你！", "收到，等我打完这一关", "#04#",
                                   "好的，明天也记得送友情点哦"};

const Shared<std::vector<ChatInfo>> recent("chat");  // lines of the world and cross-server channels

struct ChatWaits {
    std::vector<std::pair<int64_t, int64_t>> replies;  // players who will answer, and when
    int64_t nextChatter = 0;
};

ChatInfo lineOf(Session& session, const Person& who, int64_t channel, std::string words, int64_t time) {
    ChatInfo line = card<ChatInfo>(session, who);
    line.configid = line.headid;
    line.serverinstance = instanceOf(session, who.serverid);
    line.channel = channel;
    line.context = std::move(words);
    line.create_time = time;
    return line;
}

MSG_CHAT_CHANNEL_RESP addressed(ChatInfo line, const Person& to) {
    line.targerid = to.id;
    line.targername = to.name;
    line.targerlv = to.lv;
    line.targerconfigid = line.targerheadid = to.head;
    line.targerheadframe = to.frame;
    return {.chat = std::move(line), .playerid = to.id, .name = to.name, .configid = to.head};
}

ChatInfo chatterLine(Session& session, int64_t number, int64_t channel, int64_t time) {
    const std::vector<Person>& all = people(channel == WORLD ? session.serverid : 1 + number % SERVERS);
    const Person& who = all[all.size() - 80 - size_t(number * 13 % 90)];  // the weakest may not speak yet
    return lineOf(session, who, channel, CHATTER[size_t(number) % std::size(CHATTER)], time);
}

// The lines from before the role's creation are the same at every login.
const Handler history([](Session& session, const MSG_CHAT_INIT_REQ&, MSG_CHAT_INIT_RESP& answer) {
    const int64_t born = session.role->player.createtime;
    for (int64_t number = 0; number < 8; number++)
        answer.chat.push_back(chatterLine(session, number, number < 5 ? WORLD : ALL_SERVERS, born - 900 + number * 97));
    answer.chat.push_back({.channel = SYSTEM,
                           .context = "欢迎来到练习服！在系统设置中输入兑换码 LANTERN 可以领取礼包。",
                           .create_time = born});
    answer.chat.push_back(
        {.channel = SYSTEM, .context = people(session.serverid).front().name, .create_time = born, .chatconfigid = 3});
    answer.chat.insert(answer.chat.end(), recent(session).begin(), recent(session).end());
});

bool hears(const Session& listener, const Session& speaker, const ChatInfo& line) {
    if (&listener == &speaker || !listener.inScene) return false;
    const player::Player& player = listener.role->player;
    if (line.channel == PRIVATE) return player.id == line.targerid;
    if (line.channel == GUILD) return player.factionid == line.factionid;
    if (line.channel == PROVINCE) return player.province == line.province;
    return line.channel == ALL_SERVERS || listener.serverid == speaker.serverid;
}

const Handler say([](Session& session, const MSG_CHAT_CHANNEL_REQ& request, MSG_CHAT_CHANNEL_RESP& answer) {
    constexpr size_t KEPT = 30;
    const player::Player& player = session.role->player;
    require(request.channel >= WORLD && request.channel <= PROVINCE && request.channel != SYSTEM);
    require(!request.context.empty() || !request.param.empty());
    require(request.channel != GUILD || player.factionid, ERR_NO_GUILD);
    answer.chat = lineOf(session, self(session), request.channel, request.context, session.now());
    answer.chat.param = request.param;
    answer.chat.province = player.province;
    answer.chat.city = player.city;
    if (request.channel == PRIVATE) {
        const Person partner = person(session, request.playerid);
        require(partner, ERR_NO_PLAYER);
        answer = addressed(answer.chat, partner);
        if (partner.computer) session.remembered<ChatWaits>().replies.push_back({partner.id, session.now() + 4});
    } else if (request.channel <= ALL_SERVERS) {
        std::vector<ChatInfo>& lines = recent(session);
        if (lines.size() == KEPT) lines.erase(lines.begin());
        lines.push_back(answer.chat);
    }
    for (Session* listener : session.world.clients())
        if (hears(*listener, session, answer.chat)) listener->push(answer);
});
const Handler forget([](Session&, const MSG_CHAT_DELETE_REQ&, MSG_CHAT_DELETE_RESP&) {});  // only the device keeps them

const On speak(Tick, [](Session& session) {
    constexpr int64_t PAUSE = 3 * MINUTE;
    ChatWaits& waits = session.remembered<ChatWaits>();
    const int64_t now = session.now();
    while (!waits.replies.empty() && waits.replies.front().second <= now) {
        const Person who = person(session, waits.replies.front().first);
        waits.replies.erase(waits.replies.begin());
        session.push(
            addressed(lineOf(session, who, PRIVATE, REPLIES[size_t(now) % std::size(REPLIES)], now), self(session)));
    }
    if (waits.nextChatter > now) return;
    if (waits.nextChatter) session.push(MSG_CHAT_CHANNEL_RESP{.chat = chatterLine(session, now / PAUSE, WORLD, now)});
    waits.nextChatter = now + PAUSE;
});
}  // namespace
}  // namespace practice
