#include "app/guild/difficulties.h"
#include "battle/make_battle.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/result_emblem.h"
#include "kit/statistics.h"
#include "tables/fight.h"

// The end of a battle on the board of difficulties, won or lost. Opened with a BoardFight and the battle's number.
class BoardResult : public UIBase {
public:
    explicit BoardResult(bool won) : _won(won) {}

private:
    const bool _won;
    const std::shared_ptr<BoardFight> _fight = _args[0].to<BoardFight>();
    const size_t _index = size_t(_args[1].toInt() - 1);
    const battle::BattleData& _record =
        orEmpty(_index < _fight->battteData.size() ? &_fight->battteData[_index] : nullptr);

    void onInit() override {
        nodes["Text_hurt_num"].setText(ownDamage());
        nodes["Text_win"].setText("成功击败" + _fight->fightDes).setVisible(_won);
        nodes["Text_verdict"].setText(_won ? "战斗胜利" : "战斗失败").setGrey(!_won);
        AudioUtils::playEffect(_won ? "win" : "lose");
        drawEffect();
        nodes["Button_reply"].onTap([this] { showReplay(); });
        nodes["Button_war"].onTap([this] { openStatistics({_record.notes}, DlgManager::_border); });
    }

    void drawEffect() {
        Node& place = nodes[_won ? "Panel_win_effect" : "Panel_lose_effect"];
        loopEffect(place, _won ? 1076 : 1057);
        if (_won && !g_is_ios_check) loopEffect(place, 1059);
        playEffect(place, _won ? 1058 : 1055);
        addResultEmblem(place, _won);
    }

    int64_t ownDamage() const {
        int64_t sum = 0;
        for (const battle::NoteItem& note : _record.notes)
            for (const battle::WarriorInfo& warrior : _record.atk.warrior)
                if (warrior.id == note.id) sum += note.hurt;
        return sum;
    }

    void showReplay() {
        if (g_hava_replay) return;
        AudioUtils::stopEffect();
        g_hava_replay = !_fight->battteData.empty();
        close();
        g_showFightUI(_fight);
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
