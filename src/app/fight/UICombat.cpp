#include "battle/staging.h"
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "platform/clips/clip_player.h"
#include "tables/fight.h"

// Counters over a running battle: combos, their damage or healing, the damage to a boss, and widgets of some modes.
// Opened with `_type`, the id of a row of TAB_FightGround. Without such a row the screen is hidden.
class UICombat : public UIBase, public CombatHud {
    enum { POP = 1 };
    const int64_t type = _args["_type"].toInt();
    const RowOf<TAB_FightGround> fightGround = g_tab<TAB_FightGround>(type);
    int64_t bosshurt = 0, battleindex = 0;

    void onInit() override {
        if (!fightGround) hide();
        nodes["Text_rewards"].setText(g_getStrById(2242 /*通关奖励*/));
        for (const auto& part : _root.children) part->setVisible(false);
    }

    void playDribbleNum(int64_t hits, int64_t hurt, int64_t total, double speed, int64_t round) override {
        if (fightGround && hasText(fightGround->s_Describe) && round >= fightGround->BalanceRound)
            nodes["Text_type_show"].setText(fightGround->s_Describe).setVisible(true);
        if (fightGround && hurt < 0 && fightGround->ShowDamage == 1) {
            bosshurt = sum(bosshurt, hurt);
            nodes["Text_total_num"].setText(std::to_string(bosshurt).substr(1));
            nodes["Panel_total_hurt"].setVisible(true);
        }
        if (hits > 1) showCombo(hits, speed);
        if (total != 0) delayFunc([=, this] { showTotal(total, speed); }, .7 / speed);
    }

    void showCombo(int64_t hits, double speed) {
        Node& panel = nodes["Panel_punch"];
        panel.stop(POP);
        panel.setVisible(true).setOpacity(1);
        Node& number = nodes["BitmapFontLabel_punch"];
        number.stop(POP);
        number.setText(hits).setScale(.9f);
        number.run(sequence({scaleTo(1.11f, .01), wait(.06), scaleTo(.9f, .01)}), POP);
        panel.run(sequence({wait(2 / speed), fadeTo(0, .2)}), POP);
    }

    void showTotal(int64_t total, double speed) {
        const bool heals = total > 0;
        Node& panel = nodes[heals ? "Panel_treat" : "Panel_all"];
        Node& number = nodes[heals ? "BitmapFontLabel_treat" : "BitmapFontLabel_all"];
        panel.stop(POP);
        panel.setVisible(true).setOpacity(1);
        number.setText({heals ? "+" : "", total}).setOpacity(0);  // invisible, but the number already takes its space
        Node& holder = nodes[heals ? "Panel_effect_show" : "Panel_effect_all"];
        Node& light = holder.show(ClipPlayer::make(ClipKind::Interface, "58"));
        light.setPosition(holder.size().width / 2, 13);
        ClipPlayer& player = *ClipPlayer::of(light);
        player.onEvent = [this, &panel, &number, heals](const std::string& event) {
            if (event != "show") return panel.run(fadeTo(0, .18), POP);
            _root.play(heals ? "show_all" : "show_treat", [&number](const std::string&) { number.setOpacity(1); });
        };
        player.play(heals ? "animation_2" : "animation_1").speed(speed);
    }

    void showElements() override {
        if (type == FIGHT_TYPE_10002) nodes["Panel_all_hero"].setVisible(true);
        if (type != FIGHT_TYPE_2000) return;
        Node& button = nodes["Button_rewards"];
        button.setVisible(true).onTap([] { g_openDlgWithName("UITowerTarget", DlgManager::_window); });
        addReddot(button, [] { return PlayerCache->reddotPlanPass(2); }, {.dx = -16, .dy = -24});
    }

    void setBattleIndex(int64_t index, const Value& battles) override {
        if (type != FIGHT_TYPE_10002) return;
        nodes["Panel_all_hero"].setVisible(true);
        if (index == battleindex) return;
        battleindex = index;
        nodes["Text_type_show"].setVisible(false);
        nodes["Text_round"].setText(g_getStrById(2818 /*第%s场*/, {index}));
        for (int64_t i = 1; i <= 5; i++) {
            Node& mark = nodes[{"Image_round_", i}];
            mark.setVisible(i <= int64_t(battles.size()));
            const bool played = i < index, won = battles[int(i) - 1]["returncode"].toInt() == 1;
            mark["Image_win"].setVisible(played && won);
            mark["Image_lose"].setVisible(played && !won);
        }
    }
};
SCREEN(UICombat)
KIND(UICombat, Always)
SAMPLE(UICombat, {{"_type", 4000}})
