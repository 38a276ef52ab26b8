#include "app/guild/guild_widgets.h"
#include "kit/icon.h"
#include "kit/result.h"
#include "tables/common.h"

using namespace faction;

// The result of a battle on the guild copy's stage `leveleid`, or with `sweepHurt` of a sweep.
class UIGuildCopiesEnd : public ResultScreen {
    static constexpr int64_t OWN_SIDE = 1;
    const int64_t leveleid = _args["leveleid"].toInt(), sweepHurt = _args["sweepHurt"].toInt();
    const bool swept = _args.has("sweepHurt");
    const std::vector<battle::NoteItem> battleNotes = end.notes;

    void onInit() override {
        end.won = true;
        end.fight_des = g_getStrById(179 /*%s*/, {g_getStrById(636 /*公会副本*/)});
        end.leftName = g_player.name;
        end.rightName = stageName();
        drawResult({.guard = .2, .closesItself = true});
        nodes["Button_data"].setVisible(!swept);
        drawOn<MSG_FACTION_LEVEL_LIST_RESP>();
        drawUI();
    }

    std::string_view stageName() const { return g_tab<TAB_GuildLevel>(leveleid)->s_Name; }
    void timeUp() override { leave(); }

    void leave() override {
        if (myGuild().killed) g_showTipsById(1179 /*恭喜公会成功通关%s！*/, {stageName()});
        close();
    }

    void drawUI() override {
        nodes["Text_hurt_num"].setText(swept ? sweepHurt : battleDamage());
        nodes["Text_devotion_num"].setText(received(GUILD_COIN));
        nodes["Text_gold_num"].setText(g_getBigNumString(received(GOLD)));
        if (const LevelLog* own = ownEntry()) end.notes = own->note;
        drawBestHero();
    }

    const LevelLog* ownEntry() const {
        const auto stage = GuildCache->levelLog.find(leveleid);
        if (stage == GuildCache->levelLog.end()) return nullptr;
        for (const LevelLog& entry : stage->second.loglist)
            if (entry.playerid == g_player.id) return &entry;
        return nullptr;
    }

    int64_t battleDamage() const {
        int64_t sum = 0;
        for (const battle::NoteItem& note : battleNotes)
            if (note.atk == OWN_SIDE) sum += note.hurt;
        return sum;
    }

    int64_t received(int64_t currency) const {
        int64_t count = 0;
        for (const item::Award& line : end.award)
            if (line.configid == currency) count = line.count;
        return count;
    }

    void drawBestHero() {
        const battle::NoteItem* best = nullptr;
        for (const battle::NoteItem& note : end.notes)
            if (note.atk == OWN_SIDE && (!best || note.hurt > best->hurt)) best = &note;
        nodes["Panel_best"].setVisible(best);
        if (best) showIcon(nodes["Panel_hero"], itemIcon(best->configid, {.star = best->star, .lv = best->lv}));
    }
};

static Value sampleBattle() {
    const std::vector<battle::NoteItem> notes{{.configid = 42509, .hurt = 482310, .star = 9, .lv = 180, .atk = 1}};
    const std::vector<item::Award> award{{.configid = GUILD_COIN, .count = 30}, {.configid = GOLD, .count = 10500}};
    return {{"leveleid", 1},
            {"notes", std::make_shared<std::vector<battle::NoteItem>>(notes)},
            {"award", std::make_shared<std::vector<item::Award>>(award)}};
}
SAMPLE(UIGuildCopiesEnd, sampleBattle())
SCREEN(UIGuildCopiesEnd)
KIND(UIGuildCopiesEnd, Result)
