// The guild's red envelopes and its game of finding the creature.
#include "cache/ZappoquCache.h"
#include "practice/rules.h"
#include "practice/rules/feats.h"
#include "practice/rules/guild.h"
#include "practice/rules/vip.h"
#include "proto/voltrix.h"
#include "tables/global_value.h"
#include "tables/guild.h"
#include "tables/player.h"

using namespace faction;
using namespace voltrix;

namespace practice {
namespace {
constexpr int64_t ERR_ENVELOPE_GONE = 3311, ERR_NO_FINDS = 3312;
constexpr int64_t ENVELOPE_PACKS = 23000;  // the `giftid` of an envelope's pack is ENVELOPE_PACKS + kind

bool isOpen(const Envelope& envelope, int64_t time) {
    return time < envelope.create_time + g_tab<TAB_GuildRedEnvelope>(envelope.configid)->CountDown;
}

struct Board {
    int64_t finds = 0, freeRefreshes = 0, paidRefreshes = 0;  // today
    int64_t cells = 0;
    KEEP(finds, freeRefreshes, paidRefreshes, cells)

    int64_t refreshPrice() const {
        return globalValue(GUILD_GAME_REFRESH_PRICE) + globalValue(GUILD_GAME_REFRESH_RISE) * paidRefreshes;
    }

    template <class Answer>
    void tell(Answer& answer) const {
        answer.find_count = finds;
        answer.free_count = freeRefreshes;
        answer.refresh_cost = refreshPrice();
        answer.voltrix_flag = cells;
    }
};

const Kept<Board> board("guildGame");

Board& boardToPlay(Session& session) {
    require(ownGuild(session).record.lv >= globalValue(GUILD_GAME_LEVEL), ERR_LEVEL);
    return board(session);
}

int64_t rollCells(Session& session) {
    int64_t cells = 0;
    for (int64_t cell = 0; cell < ZappoquState::CELLS; cell++)
        if (session.role->random() % 4 == 0) cells |= int64_t(1) << cell;
    return cells;
}
}  // namespace

// --- envelopes ---
void sendEnvelope(Session& session, int64_t playerid, int64_t kind, int64_t time) {
    Guild& guild = guildOf(session);
    const Person who = person(session, playerid);
    const auto over = [time](const Envelope& envelope) { return !isOpen(envelope, time); };
    guild.envelopes.erase(std::remove_if(guild.envelopes.begin(), guild.envelopes.end(), over), guild.envelopes.end());
    guild.envelopes.push_back({.id = session.role->nextId++,
                               .configid = kind,
                               .playerid = who.id,
                               .playername = who.name,
                               .headid = who.head,
                               .headframe = who.frame,
                               .authority = guild.member(playerid)->authority,
                               .create_time = time});
    session.push(MSG_FACTION_REDENVELOPE_RESP{.envelope = guild.envelopes.back()});

    const auto his = [&](const EnvelopeRank& sender) { return sender.playerid == playerid; };
    auto sender = std::find_if(guild.senders.begin(), guild.senders.end(), his);
    if (sender == guild.senders.end()) sender = guild.senders.insert(sender, {.playerid = who.id});
    sender->count++;
    sender->total += g_tab<TAB_GuildRedEnvelope>(kind)->Value;
}

int64_t grabShare(Session& session, Envelope& envelope, const Member& member, int64_t time) {
    const auto kind = g_tab<TAB_GuildRedEnvelope>(envelope.configid);
    const int64_t shares = kind->Issued - int64_t(envelope.member.size());
    if (shares <= 0 || !isOpen(envelope, time)) return 0;
    int64_t left = kind->ItemCount;
    for (const Grab& grab : envelope.member) {
        if (grab.id == member.playerid) return 0;
        left -= grab.num;
    }
    const int64_t spare = std::max<int64_t>(left - shares * kind->Min, 0);
    const int64_t amount =
        shares == 1 ? left : kind->Min + int64_t(session.role->random() % uint64_t(2 * spare / shares + 1));
    const Person who = person(session, member.playerid);
    envelope.member.push_back({.id = who.id,
                               .name = who.name,
                               .authority = member.authority,
                               .headid = who.head,
                               .headframe = who.frame,
                               .num = amount,
                               .create_time = time});
    session.push(MSG_FACTION_REDENVELOPE_RESP{.envelope = envelope});
    const auto less = [](const Grab& one, const Grab& other) { return one.num < other.num; };
    const Grab& luckiest = *std::max_element(envelope.member.begin(), envelope.member.end(), less);
    if (shares == 1 && luckiest.id == session.role->player.id) session.role->did(LuckiestShare);
    return amount;
}

static const OnDeed packBought([](Session& session, const Deed& deed) {
    if (deed.goal != Recharged || !g_tab<TAB_GuildRedEnvelope>(deed.subject - ENVELOPE_PACKS)) return;
    if (!guildOf(session).record.id) return;
    sendEnvelope(session, session.role->player.id, deed.subject - ENVELOPE_PACKS, session.now());
    countGuildTask(session, EnvelopeTask);
});
static const Handler envelopes([](Session& session, const MSG_FACTION_REDENVELOPE_LIST_REQ&,
                                  MSG_FACTION_REDENVELOPE_LIST_RESP& answer) {
    for (const Envelope& envelope : guildOf(session).envelopes)
        if (isOpen(envelope, session.now())) answer.envelope.push_back(envelope);
});
static const Handler grab([](Session& session, const MSG_FACTION_REDENVELOPE_ROB_REQ& request,
                             MSG_FACTION_REDENVELOPE_ROB_RESP& answer) {
    Guild& guild = ownGuild(session);
    const auto named = [&](const Envelope& envelope) { return envelope.id == request.redenvelopeid; };
    const auto envelope = std::find_if(guild.envelopes.begin(), guild.envelopes.end(), named);
    require(envelope != guild.envelopes.end(), ERR_ENVELOPE_GONE);
    const int64_t amount = grabShare(session, *envelope, *guild.member(session.role->player.id), session.now());
    require(amount > 0, ERR_ENVELOPE_GONE);
    const auto kind = g_tab<TAB_GuildRedEnvelope>(envelope->configid);
    answer.award = session.give({{kind->ItemId, amount}, {kind->ItemFixedId, kind->ItemFixedCount / kind->Issued}});
});
static const Handler senders([](Session& session, const MSG_FACTION_REDENVELOPE_RANK_REQ&,
                                MSG_FACTION_REDENVELOPE_RANK_RESP& answer) {
    answer.note = ownGuild(session).senders;
    for (EnvelopeRank& sender : answer.note) {
        const Person who = person(session, sender.playerid);
        sender.playername = who.name;
        sender.headid = who.head;
        sender.headframe = who.frame;
    }
    std::stable_sort(answer.note.begin(), answer.note.end(), [](auto& a, auto& b) { return a.total > b.total; });
});

// --- the game ---
static const On newDay(NewDay, [](Session& session) { board(session) = {.cells = board(session).cells}; });
static const Handler look([](Session& session, const MSG_VOLTRIX_INFO_REQ&, MSG_VOLTRIX_INFO_RESP& answer) {
    board(session).tell(answer);
});
static const Handler find([](Session& session, const MSG_VOLTRIX_FIND_REQ&, MSG_VOLTRIX_FIND_RESP& answer) {
    Board& own = boardToPlay(session);
    require(!own.cells);
    require(own.finds++ < vipAllowance(session, GUILD_GAME_FINDS), ERR_NO_FINDS);
    const bool empty = session.world.options.sparse && own.finds == 1;
    while (!own.cells && !empty) own.cells = rollCells(session);
    own.tell(answer);
});
static const Handler refresh([](Session& session, const MSG_VOLTRIX_REFRESH_REQ&, MSG_VOLTRIX_REFRESH_RESP& answer) {
    Board& own = boardToPlay(session);
    require(own.cells && ZappoquState::found(own.cells) < ZappoquState::CELLS);
    if (own.freeRefreshes < globalValue(GUILD_GAME_FREE_REFRESHES)) {
        own.freeRefreshes++;
    } else {
        session.pay({{DIAMONDS, own.refreshPrice()}});
        own.paidRefreshes++;
    }
    own.cells |= rollCells(session);
    own.tell(answer);
});
static const Handler claim([](Session& session, const MSG_VOLTRIX_AWARD_REQ&, MSG_VOLTRIX_AWARD_RESP& answer) {
    Board& own = boardToPlay(session);
    const auto row = g_tab<TAB_GuildZapoReward>(ZappoquState::found(std::exchange(own.cells, 0)));
    require(row);
    answer.award = session.giveDrop(row->Reward);
    own.tell(answer);
});
}  // namespace practice
