#include "cache/ActivityCache.h"
#include "cache/ArenaCache.h"
#include "cache/TeamCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/state.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/marquee.h"
#include "kit/openers.h"
#include "proto/activity.h"
#include "proto/chapter.h"
#include "proto/chat.h"
#include "proto/compet.h"
#include "proto/faction.h"
#include "proto/nfriend.h"
#include "proto/recharge.h"
#include "tables/fight.h"
#include "tables/guide.h"
#include "tables/player.h"

namespace {
// Reminds the player when the idle rewards have reached 80% of their limit, which depends on the VIP level.
void remindOfIdleRewards() {
    if (g_manager->find("UISureAgain")) return;  // the reminder would replace that question
    const int64_t hours = (g_server_time - g_player.boxaward_time) / 3600;
    const auto collect = [] {
        if (goToPlace(source::IdleBox)) g_openDlgWithName("UIHookReward");
    };
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (row.VIPType == IDLE_HOURS && row.param == g_player.vipLv && row.u_Configure[0] * 8 <= hours * 10)
            g_openDlgWithName("UISureAgain")  // not g_confirm: this may wait below other windows, and closes with them
                .setData({{"text", g_getStrById(152 /*英雄们已经挂机很久了，现…*/)}, {"ok", collect}});
}

void guide(const player::MSG_PLAYER_GETGUIDE_RESP& answer) {
    constexpr int64_t FIRST = 1001;
    if (g_manager->find("UIFight") || g_manager->findMoreAny("UIFight")) return;
    g_learn_id = answer.guide1 ? answer.guide1 : FIRST;
    if (g_learn_id == GUIDE_FINISHED) remindOfIdleRewards();
    if (g_tab<TAB_Guide>(g_learn_id)->activity == 1 && ActivityCache->datacaches.empty()) return;
    const bool busy =
        g_manager->find("UIGuildTask") || g_manager->find("UIObtain") || g_manager->findMore("UILine", "1001");
    if (!busy) g_checkNeedGuildTask();
}

// A duel with a friend is played in the line-up scene, as one of the arena.
void playDuel(const nfriend::MSG_NFRIEND_CONSULT_RESP& answer) {
    ArenaCache->other.reset();  // a duel changes no scores
    playBattle(answer.data, {.type = FIGHT_TYPE_5000, .description = answer.data.def.name, .award = answer.award});
}

// Handles messages that belong to no single screen: rewards, the marquee, the strong guide. They arrive here before the
// state modules and the screens see them.
struct MessageList : Listener {
    template <class Answer>
    void award() {
        on([](const Answer& answer) { g_award(answer.award); });
    }

    MessageList() {
        on([](const nfriend::MSG_NFRIEND_CONSULT_RESP& answer) { playDuel(answer); });
        on([](const chapter::MSG_CHAPTER_DEBUG_BATTLE_RESP& answer) { playOneMore(answer.data); });
        onAny([](const lineup::MSG_LINEUP_SAVE_RESP&) { send(lineup::MSG_LINEUP_LIST_REQ{}); });
        onAny([](const player::MSG_PLAYER_GETGUIDE_RESP& answer) { guide(answer); });
        on([](const player::MSG_PLAYER_GETGUIDIDREWARD_RESP&) { g_checkNeedGuildTask(); });
        on([](const activity::MSG_ACTIVITY_GETDATA_RESP&) {  // some steps of the strong guide wait for this data
            if (g_tab<TAB_Guide>(g_learn_id)->activity == 1 && ActivityCache->datacaches.empty())
                g_manager->after(0, [] { g_checkNeedGuildTask(); });
        });
        on([](const chat::MSG_CHAT_RACE_LAMP_RESP& push) { runBulletin(bulletinLine(push.configid, push.content)); });
        on([](const faction::MSG_FACTION_ACTIVE_UPDATE_RESP& push) {
            g_openTips({g_getStrById(752 /*公会活跃*/), "+", push.num});
        });
        on([](const player::MSG_PLAYER_NOTICE_RESP& push) { g_openTips(push.notice); });
        on([](const nfriend::MSG_NFRIEND_APPLY_RESP&) {
            g_showTipsById(808 /*申请已发送*/);
            g_player.friend_apply_count++;
        });
        onAny([](const team::MSG_TEAM_FIGHTLOG_RESP&) { TeamCache->setBeating(true); });
        award<recharge::MSG_RECHARGE_BUY_RESP>();
        award<activity::MSG_ACTIVITY_GETCDK_RESP>();
        award<activity::MSG_ACTIVITY_SUMMONBOX_RESP>();
        award<compet::MSG_COMPET_ADVENTURE_AWARD_RESP>();
        award<player::MSG_PLAYER_LOAD_AWARD_RESP>();
    }
};

Module<MessageList> UIMessageList(AnyModule::First);
}  // namespace
