#include "battle/battle_standing.h"
#include "battle/fighter.h"
#include "battle/make_battle.h"
#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "kit/warrior_icon.h"
#include "tables/monster.h"

// Lists all warriors of a running battle with their buffs; a tap on the buffs explains them. Opened with `battleData`
// (a BattleTable), its current position (`roundIndex`, `fireIndex`, `actionIndex`), `leftName`, `rightName`, and
// `_monsterInsts` if the right side are monsters.
class UIBuff : public UIBase, public BuffInspector {
    const bool monsters = _args["_monsterInsts"].toBool();
    std::shared_ptr<BattleTable> battle = _args["battleData"].to<BattleTable>();
    const std::shared_ptr<BattleStanding> standing = std::make_shared<BattleStanding>(
        battle,
        BattlePosition{_args["roundIndex"].toInt(1), _args["fireIndex"].toInt(1), _args["actionIndex"].toInt(1)});

    void onInit() override { build(_args["leftName"].toText(), _args["rightName"].toText()); }

    bool shows(const BattleTable& running) const override { return battle.get() == &running; }

    void updateAction(int64_t round, int64_t volley, int64_t action) override {
        standing->follow({round, volley, action});
        drawUI();
    }

    void changeBattle(std::shared_ptr<BattleTable> next, const std::string& left, const std::string& right) override {
        battle = std::move(next);
        *standing = BattleStanding(battle);  // UIBuffShow reads it, too
        build(left, right);
    }

    // The fighters on the field and the waiting reinforcements, heroes first.
    static std::vector<battle::WarriorInfo> shown(const battle::EntiyInfo& side) {
        std::vector<battle::WarriorInfo> all;
        for (const battle::WarriorInfo& warrior : side.warrior)
            if (warrior.position > 0 || warrior.wtype == reinforcementType) all.push_back(warrior);
        std::stable_sort(all.begin(), all.end(), g_sort_table_min(&battle::WarriorInfo::wtype));
        return all;
    }

    static std::string nameOf(const battle::EntiyInfo& side) {
        const int64_t first = side.warrior.empty() ? 0 : side.warrior[0].configid;
        const auto hero = g_tab<TAB_Item>(first);
        return std::string(hero ? hero->s_Name : g_tab<TAB_Monster>(first)->s_Name);
    }

    void build(const std::string& left, const std::string& right) {
        nodes["Text_def_camp"].setText(left);
        nodes["Text_atk_camp"].setText(right.empty() ? nameOf(battle->def) : right);
        const auto draw = [this](bool monster) {
            return [this, monster](Node& row, const battle::WarriorInfo& warrior) { drawRow(row, warrior, monster); };
        };
        nodes["ListView_my"].fill(shown(battle->atk), draw(false));
        nodes["ListView_other"].fill(shown(battle->def), draw(monsters));
    }

    void drawUI() override {
        for (const char* list : {"ListView_my", "ListView_other"})
            for (int i = 0; i < nodes[list].cells(); i++) nodes[list].redraw(i);
    }

    void drawRow(Node& row, const battle::WarriorInfo& warrior, bool monster) {
        const IconOf of{.star = warrior.star, .lv = warrior.level, .skinid = warrior.skinid};
        Node& head = row["Panel_head"];
        showIcon(head, warriorIcon(warrior.wtype, warrior.configid, monster, of));

        const BattleStanding::Warrior& now = standing->of(warrior.id);
        setMark(head, Mark::Dead, now.health <= 0);
        const std::vector<BuffIcon> buffs = now.health > 0 ? buffIcons(now.buffs) : std::vector<BuffIcon>();
        row["Image_arrow"].setVisible(buffs.size() > 4);
        Node& list = row["ListView_buff"];
        list.fill(buffs, [](Node& icon, const BuffIcon& buff) {
            icon["Image_24"].setPicture({"buff_", buff.icon, ".png"});
            icon["Text_buff_num"].setText(buff.layers);
        });
        list.onTap([this, id = warrior.id] {
            g_openDlgWithName("UIBuffShow", DlgManager::_border, {{"costerid", id}, {"standing", standing}});
        });
    }
};
SCREEN(UIBuff)
SAMPLE(UIBuff, {{"battleData", getBattleData(makeBattle(1, {1001, 12, AllFeatures}))},
                {"roundIndex", 2},
                {"fireIndex", 15},
                {"leftName", "灯下小满"},
                {"rightName", "星野"}})
