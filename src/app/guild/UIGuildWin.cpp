#include "app/guild/difficulties.h"
#include "battle/make_battle.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/result_emblem.h"
#include "tables/fight.h"

// The end of a battle on the board of difficulties, won or lost. Opened with a BoardFight and the battle's number.
class BoardResult : public UIBase {
public:
    explicit BoardResult(bool won) : won(won) {}

private:
    const bool won;
    const std::shared_ptr<BoardFight> fight = _args[0].to<BoardFight>();
    const size_t index = size_t(_args[1].toInt() - 1);
    const battle::BattleData& record = orEmpty(index < fight->battteData.size() ? &fight->battteData[index] : nullptr);

    void onInit() override {
        nodes["Text_hurt_num"].setText(ownDamage());
        nodes["Text_win"].setText("成功击败" + fight->fightDes).setVisible(won);
        nodes["Text_verdict"].setText(won ? "战斗胜利" : "战斗失败").setGrey(!won);
        AudioUtils::playEffect(won ? "win" : "lose");
        drawEffect();
        nodes["Button_reply"].onTap([this] { showReplay(); });
        nodes["Button_war"].onTap([this] {
            const auto notes = std::make_shared<std::vector<battle::NoteItem>>(record.notes);
            g_openDlgWithName("UIFightData", DlgManager::_border, {{"notes", notes}});
        });
    }
    void drawEffect() {
        Node& place = nodes[won ? "Panel_win_effect" : "Panel_lose_effect"];
        loopEffect(place, won ? 1076 : 1057);
        if (won && !g_is_ios_check) loopEffect(place, 1059);
        playEffect(place, won ? 1058 : 1055);
        addResultEmblem(place, won);
    }
    int64_t ownDamage() const {
        int64_t sum = 0;
        for (const battle::NoteItem& note : record.notes)
            for (const battle::WarriorInfo& warrior : record.atk.warrior)
                if (warrior.id == note.id) sum += note.hurt;
        return sum;
    }
    void showReplay() {
        if (g_hava_replay) return;
        AudioUtils::stopEffect();
        g_hava_replay = !fight->battteData.empty();
        close();
        g_showFightUI(fight);
    }
    void closeUI() override {
        AudioUtils::stopEffect();
        AudioUtils::playMusic("afk");
        close();
        if (UIBase* board = g_manager->find("UIGuildMatch")) board->drawUI();
    }
};
static Value sampleFight() {
    return Value::list(
        {std::make_shared<BoardFight>(BoardFight{{makeBattle(7, {FIGHT_TYPE_4000, 3, 0})}, "公会首领"}), 1});
}
SAMPLE(UIGuildWin, sampleFight())
SAMPLE(UIGuildFail, sampleFight())
LAYOUT(UIGuildFail, "UIGuildWin")
SCREEN_AS(BoardResult, "UIGuildWin", true)
SCREEN_AS(BoardResult, "UIGuildFail", false)
