#include <deque>

#include "app/expedition/AStar.h"
#include "app/expedition/board_view.h"
#include "app/expedition/expedition_widgets.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "proto/player.h"
#include "tables/attribute.h"
#include "tables/fight.h"

using namespace expedition;

// The map of the level `levelid`: a tap walks the figure to a block and opens what stands there.
class UIExpedition : public UIBase {
    enum Text : TextId {
        NOT_YET = 3181 /*现在还不能过去*/,
        NO_WAY = 3182 /*此路不通*/,
        IS_BACK = 3203 /*前方的怪物又回来了*/
    };

    struct Target {
        int64_t blockid = 0;
        bool wasOpened = false;  // whether the block was open already when the player tapped it
    };

    const int64_t levelid = _args["levelid"].toInt();
    Board board;
    std::optional<BoardView> view;  // from the first answer on
    bool moving = false;
    std::deque<int64_t> movepath;
    Target target;             // a tapped block that can't be entered: its event opens on arrival
    int64_t signet = 0;        // on the way: the walk ends there
    int64_t tapped = 0;        // the block tapped before the answer to the last step
    int64_t storygroupid = 0;  // told once the battle scene has closed
    bool opentipsid = false;   // a toast is due: a monster is back

    void onInit() override {
        nodes["Text_city"].setText(g_tab<TAB_ExpeditionLevel>(levelid)->s_Name);
        nodes["Panel_add"].setVisible(false);
        nodes["Button_hero"].onTap([] { g_openDlgWithName("UIExpedHeroList"); });
        nodes["Button_box"].onTap([] { g_openDlgWithName("UIExpedMonsterBox"); });
        nodes["Button_ques"].onTap([] { g_openRule(87 /*远征说明*/); });
        nodes["Button_menu"].onTap([this] {
            g_openDlgWithName("UIExpedCity", DlgManager::_ui, {{"levelid", levelid}});
        });
        on([this](const MSG_EXPEDITION_ENTER_RESP&) { createBlockMap(); });
        on([this](const MSG_EXPEDITION_RESET_LEVEL_RESP&) { closeUI(); });
        on([this](const MSG_EXPEDITION_BLOCK_RESP& push) { blocksChanged(push.block); });
        on([this](const MSG_EXPEDITION_UPDATE_STAND_RESP&) { jumpToStand(); });
        on([](const MSG_EXPEDITION_CLICK_RESP& answer) { g_award(answer.award); });
        on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) { enter(); });  // pushes were lost with the connection
        seedLineup(EXPEDITION_LINEUP);
        enter();
    }

    void enter() { submit(MSG_EXPEDITION_ENTER_REQ{.levelid = levelid}); }

    void closeUI() override {
        close();
        g_openDlgWithName("UIHook", DlgManager::_view);
        g_openDlgWithName("UIHookFunction", DlgManager::_ui);
        g_openDlgWithName("UIExpedList", DlgManager::_ui);
    }

    void update() override {
        if (view) view->hideWhatIsFar();
        if (isSceneOpen(FIGHT_TYPE_14001)) return;
        if (const int64_t group = std::exchange(storygroupid, 0))
            g_openDlgWithName("UIExpedGuide", DlgManager::_ui, {{"groupid", group}});
        if (std::exchange(opentipsid, false)) g_showTipsById(IS_BACK);
    }

    // --- the board ---

    void createBlockMap() {
        board = Board::ofLevel(levelid);
        if (board.blocks.empty()) return g_openTips("地图加载失败");
        view.emplace(nodes, board, levelid, [this](int64_t blockid) { onBuildingEvents(blockid); });
        jumpToStand();
        countBufflist();
        if (ExpeditionCache->tellsFirst("level")) storygroupid = g_tab<TAB_ExpeditionLevel>(levelid)->LevelStory;
    }

    void jumpToStand() {
        if (!view) return;
        moving = false;
        view->putFigure(ExpeditionCache->stand);
        view->lockBlockScreen(ExpeditionCache->stand);
    }

    void blocksChanged(const std::vector<ExpeditionBlock>& pushed) {
        if (!view) return;
        for (const ExpeditionBlock& record : pushed) {
            openEventGuide(record);
            view->updateSingleBlock(record.blockid);
        }
        countBufflist();
    }

    Passage getBlockCanmove(const Block& block) const {
        return block.blockid ? passageOf(block, ExpeditionCache->record(block.blockid)) : Passage::Never;
    }

    int64_t signetBonus(int64_t bonus) const {
        int64_t sum = 0;
        for (const Block& block : board.blocks) {
            const List param = block.event()->u_Param;
            if (block.kind() == Kind::Signet && param[0] == bonus && ExpeditionCache->isOpened(block.blockid))
                sum += param[1];
        }
        return sum;
    }

    static std::string percentText(int64_t hundredths) {
        char digits[32];
        snprintf(digits, sizeof digits, "%.10g", double(hundredths) / 100);
        return digits;
    }

    void countBufflist() {
        std::vector<std::string> lines;
        constexpr std::pair<int64_t, TextId> BONUSES[] = {{LIFE_BONUS, 3249 /*守卫生命+%s*/},
                                                          {ATTACK_BONUS, 3250 /*守卫攻击+%s*/}};
        for (const auto& [bonus, text] : BONUSES)
            if (const int64_t sum = signetBonus(bonus); sum > 0)
                lines.push_back(g_getStrById(text, {percentText(sum) + "%"}));
        nodes["Panel_add"].setVisible(!lines.empty());
        nodes["Text_attack"].setVisible(lines.size() > 1);
        if (lines.empty()) return;
        setRich(nodes["Text_life"], lines.front());
        setRich(nodes["Text_attack"], lines.back());
    }

    // --- walking ---

    void onBuildingEvents(int64_t blockid) {
        const Block& block = board.at(blockid);
        view->bounce(blockid);
        if (moving || !block.ground) return;
        if (isPending<MSG_EXPEDITION_STAND_REQ>()) {
            if (blockid != target.blockid) tapped = blockid;  // the target's event is open already
            return;
        }
        if (block.kind() == Kind::Obstacle) return g_showTipsById(NO_WAY);
        target = {};
        signet = 0;
        const Passage passage = getBlockCanmove(block);
        if (!findPath(blockid)) return g_showTipsById(passage == Passage::Never ? NO_WAY : NOT_YET);
        if (!cutPathAtSignet() && passage != Passage::Free) {
            target = {blockid, ExpeditionCache->isOpened(blockid)};
            if (!movepath.empty()) movepath.pop_back();
        }
        if (movepath.empty()) return openTarget();
        moving = true;
        roleMoveBetweenBlock(ExpeditionCache->stand);
    }

    // Finds the way to a block, even if that can't be entered. `movepath` is without the block where the figure stands.
    bool findPath(int64_t blockid) {
        AStar::Grid grid(size_t(board.height));
        for (int64_t id = 1; id <= int64_t(board.blocks.size()); id++)
            grid[size_t(board.cellOf(id).row - 1)].push_back(id != blockid &&
                                                             getBlockCanmove(board.at(id)) != Passage::Free);
        AStar finder;
        finder.init(std::move(grid), board.cellOf(ExpeditionCache->stand), board.cellOf(blockid));
        const std::optional<AStar::Path> path = finder.searchPath();
        if (!path) return false;
        movepath.clear();
        for (const Cell cell : path->points) movepath.push_front(board.idOf(cell));
        movepath.pop_front();
        return true;
    }

    bool cutPathAtSignet() {
        const auto first = std::find_if(movepath.begin(), movepath.end(), [this](int64_t id) {
            return board.at(id).kind() == Kind::Signet && ExpeditionCache->record(id) && !ExpeditionCache->isOpened(id);
        });
        if (first == movepath.end()) return false;
        signet = *first;
        movepath.erase(first + 1, movepath.end());
        return true;
    }

    void roleMoveBetweenBlock(int64_t nowstand) {
        if (movepath.empty()) return standAndOpenBlock(nowstand);
        const int64_t next = movepath.front();
        movepath.pop_front();
        view->stepFigure(nowstand, next, [this, next] { roleMoveBetweenBlock(next); });
    }

    void standAndOpenBlock(int64_t blockid) {
        moving = false;
        view->restFigure();
        tapped = 0;
        submit(MSG_EXPEDITION_STAND_REQ{.blockid = blockid}, [this] { goOn(); },
               {.undo = [this] { jumpToStand(); }, .alone = true});
        openTarget();
    }

    void goOn() {
        if (const int64_t next = std::exchange(tapped, 0); next && !storygroupid) onBuildingEvents(next);
    }

    void openTarget() {
        const Block& block = board.at(target.blockid);
        const ExpeditionBlock& record = orEmpty(ExpeditionCache->record(block.blockid));
        const Value args{{"block", blockArgument(block)}};
        if (block.isEnemy() && resumeBattle(FIGHT_TYPE_14001, EXPEDITION_LINEUP)) return;  // its battle still runs
        if (block.isBuilding())
            g_openDlgWithName("UIExpedUseBuild", DlgManager::_window, args);
        else if (block.isEnemy() && record.canpick == 1)
            g_openDlgWithName("UIExpedMonsterReward", DlgManager::_window,
                              args.with("blockdata", std::make_shared<ExpeditionBlock>(record)));
        else if (block.isEnemy())
            g_openDlgWithName("UIExpedFight", DlgManager::_window, args);
        else if (block.kind() == Kind::Chest)
            submit(MSG_EXPEDITION_CLICK_REQ{.blockid = block.blockid});
        else if (block.kind() == Kind::Reinforcement)
            g_openDlgWithName("UIExpedSelectHero", DlgManager::_window, {{"blockid", block.blockid}});
        else if (block.kind() == Kind::Roadblock)
            g_showTipsById(NOT_YET);
    }

    // --- stories ---

    void openEventGuide(const ExpeditionBlock& pushed) {
        const Block& block = board.at(pushed.blockid);
        if (!block.blockid) return;
        if (block.blockid == target.blockid) targetChanged(block, pushed.opened == 1);
        if (block.blockid == signet && pushed.opened == 1) signetLit(block);
    }

    void targetChanged(const Block& block, bool opened) {
        const auto event = block.event();
        if (block.kind() == Kind::RevivalMonster) {
            if (opened) return;
            opentipsid = true;
            if (ExpeditionCache->tellsFirst("monster")) storygroupid = event->EventStory;
            return;
        }
        if (std::exchange(target.wasOpened, opened) || !opened || event->EventStory <= 0) return;
        if (block.kind() != Kind::MagicCircle ||
            (allCirclesUsed(event->SubType) && ExpeditionCache->tellsFirst({"mcirc_", event->SubType})))
            storygroupid = event->EventStory;
    }

    bool allCirclesUsed(int64_t colour) const {
        return std::none_of(board.blocks.begin(), board.blocks.end(), [colour](const Block& block) {
            return block.kind() == Kind::MagicCircle && block.event()->SubType == colour &&
                   !ExpeditionCache->isOpened(block.blockid);
        });
    }

    void signetLit(const Block& block) {
        signet = 0;
        const int64_t bonus = block.event()->u_Param[0];
        g_showTipsById(bonus == LIFE_BONUS ? 3218 /*每枚晶石使最终守卫生命提…*/ : 3219 /*每枚晶石使最终守卫攻击提…*/,
                       {"%", percentText(signetBonus(bonus)), "%"});
        if (ExpeditionCache->tellsFirst({"signet_", bonus})) storygroupid = block.event()->EventStory;
    }
};
SAMPLE(UIExpedition, {{"levelid", 1}})
SCREEN(UIExpedition)
