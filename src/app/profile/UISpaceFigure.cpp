#include "app/profile/appearances.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/choice.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/players.h"
#include "kit/stand.h"
#include "kit/tabs.h"
#include "tables/attribute.h"
#include "tables/global_value.h"
#include "tables/player.h"

// The player chooses his head, frame, figure and title: `selectPage` 1 to 4. `configid` chooses a frame or a title.
class UISpaceFigure : public UIBase {
    const int64_t selectPage = within(_args["selectPage"].toInt(1), 1, 4);
    int64_t preselected = _args["configid"].toInt();
    Tabs tabs{nodes, [this](int64_t) { showPage(); }};
    Choice choice{[this] { chosen(); }};
    Choice titleChoice{[this] { drawButtons(); }, true};
    std::vector<Appearance> listed;

    HeadState::Kind kind() const { return HeadState::Kind(tabs.page() - 1); }
    Choice& picks() { return kind() == HeadState::Title ? titleChoice : choice; }

    Node& list() {
        constexpr const char* LISTS[] = {"ListView_head", "ListView_headframe", "ListView_head_show",
                                         "ListView_titles"};
        return nodes[LISTS[kind()]];
    }

    auto entryOf(int64_t id) const {
        return std::find_if(listed.begin(), listed.end(), [id](const Appearance& one) { return one.id == id; });
    }

    Appearance selection() {
        return entryOf(picks().value()) == listed.end() ? Appearance{} : *entryOf(picks().value());
    }

    void onInit() override {
        nodes["Button_change"].onTap([this] { change(); });
        nodes["Button_get"].onTap([this] { goAndEarn(); });
        choice.may = [this](int64_t id) {
            if (kind() != HeadState::Head || entryOf(id)->owned) return true;
            g_openTips(g_tab<TAB_RoleHead>(id)->s_Describe);
            return false;
        };
        drawOn<player::MSG_PLAYER_APPEARANCE_DELETE_RESP, player::MSG_PLAYER_UPDATE_APPEARANCE_RESP,
               player::MSG_PLAYER_APPEARANCE_UPDATE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        nodes.every(1, [this] {
            if (kind() == HeadState::Title) drawUI();  // draws the remaining times of the titles
        });
        tabs.select(selectPage);
    }

    void showPage() {
        nodes["ListView_head"].setVisible(kind() == HeadState::Head);
        nodes["ListView_headframe"].setVisible(kind() == HeadState::Frame);
        nodes["Panel_figure"].setVisible(kind() == HeadState::Body);
        nodes["Panel_titles"].setVisible(kind() == HeadState::Title);
        const int64_t wanted = std::exchange(preselected, 0);
        const bool given = wanted && (kind() == HeadState::Frame || kind() == HeadState::Title);
        picks().choose(given ? wanted : kind() == HeadState::Title ? 0 : HeadState::getCurUse(kind()));
        drawUI();
        list().showRow(given ? int(entryOf(wanted) - listed.begin()) : 0);
        if (kind() == HeadState::Body) drawFigure();
    }

    void drawUI() override {
        listed = appearancesOf(kind());
        list().fill(listed, [kind = kind(), &picks = picks()](Node& cell, const Appearance& one) {
            picks.add(cell, one.id);
            cell["Image_using"].setVisible(one.inUse);
            if (kind == HeadState::Title) return drawTitleRow(cell, one);
            cell["Image_lock"].setVisible(!one.owned && !one.unlockable);
            if (kind == HeadState::Frame) return drawFrame(cell, one);
            if (kind == HeadState::Head) return drawHead(cell, *g_tab<TAB_RoleHead>(one.id), marlo());
            drawHead(cell, *g_tab<TAB_RoleModel>(one.id), false);
        });
        drawButtons();
    }

    void drawButtons() {
        const bool toEarn = kind() == HeadState::Title && !selection().owned;
        nodes["Button_get"].setVisible(toEarn).setGrey(!selection().id);
        nodes["Button_change"].setVisible(!toEarn);
        nodes["Text_change"].setText(kind() == HeadState::Frame && selection().unlockable ? "激活"
                                                                                          : g_getStrById(136 /*更换*/));
    }

    template <class Row>
    static void drawHead(Node& cell, const Row& row, bool round) {
        cell["Image_quality"].setVisible(!round).setPicture({"quality_bg_", row.Quality, ".png"});
        cell["Image_head"].setPicture(
            {round ? "res/icon/HeadCircle/headcircle_" : "res/icon/HeroHead/herohead_", row.s_HeadIcon, ".png"});
    }

    static void drawFrame(Node& cell, const Appearance& one) {
        cell["Text_headframe"].setText(g_tab<TAB_RoleHeadFrame>(one.id)->s_Name);
        g_setPlayerIcon(cell["Image_headframe"], g_player.configid, one.id);
        cell["Image_activatable"].setVisible(one.unlockable);
    }

    static void drawBonus(Node& list, const std::vector<List::Pair>& bonus, Color colour) {
        list.fill(bonus, [colour](Node& cell, const List::Pair& pair) {
            cell["Text_att_add"]
                .setText(captioned(g_tab<TAB_Attribute>(pair.id)->s_Describe, attributeText(pair.id, pair.count)))
                .setColor(colour);
        });
    }

    static void drawTitleRow(Node& cell, const Appearance& one) {
        const auto row = g_tab<TAB_RoleTitle>(one.id);
        cell["image_title"]
            .setVisible(row->TitlesIcon != 0)
            .setPicture({"res/icon/Honor/honor_", row->TitlesIcon, ".png"});
        cell["Text_title"].setText(row->s_Name).setGrey(!one.owned);
        cell["Text_titles_activate"].setText(row->s_Describe);
        drawBonus(cell["ListView_titles_att"], row->u_AddAttribute.pairs(), {0x1A, 0x95, 0x4A});
        const int64_t end = HeadCache->getTime(HeadState::Title, one.id);
        const std::string state = !one.owned ? g_getStrById(689 /*未获得*/)
                                  : end > 0 ? g_getStrById(2189 /*剩余时间：%s*/, {g_getTimeLoadString(end).first})
                                  : row->Effective ? g_getStrById(1920 /*永久*/)
                                                   : std::string(row->s_EffDes);
        cell["Text_activate"].setText(state).setColor(one.owned ? Color{0x31, 0xDA, 0x68} : Color{0x2B, 0x2B, 0x34});
    }

    void drawFigure() {
        const Appearance figure = selection();
        stand(nodes["Panel_hero_model"], figure.id, .5f);
        const std::vector<List::Pair> bonus = figureBonus(figure.id);
        nodes["Text_notice"].setVisible(bonus.empty());
        drawBonus(nodes["ListView_att_show"], bonus, {0x00, 0x80, 0x1B});
        nodes["Text_lockon"].setText(figure.owned ? "已拥有" : g_tab<TAB_RoleModel>(figure.id)->s_Describe);
    }

    void chosen() {
        drawButtons();
        if (kind() == HeadState::Body) drawFigure();
        if (kind() != HeadState::Frame) return;
        const Appearance frame = selection();
        const player::Appearance& held = orEmpty(HeadCache->find(HeadState::Frame, frame.id));
        openHeadFrame(frame.id, frame.owned ? std::optional(held.overtime) : std::nullopt);
    }

    void change() {
        const Appearance one = selection();
        constexpr TextId IN_USE[] = {1096 /*正在使用这个头像*/, 1088 /*正在使用这个头像框*/, 1087 /*正在使用这个形象*/,
                                     1246 /*正在使用这个称号*/};
        if (!one.id) return;
        if (one.inUse) return g_showTipsById(IN_USE[kind()]);
        if (one.unlockable)
            return void(submit(player::MSG_PLAYER_UNLOCK_FRAME_REQ{.frameid = one.id}, [this] { drawUI(); },
                               {.toast = 1104 /*解锁成功*/}));
        if (!one.owned && kind() == HeadState::Frame) return g_openTips(g_tab<TAB_RoleHeadFrame>(one.id)->s_Activate);
        if (!one.owned) return g_showTipsById(1690 /*尚未获得这个形象*/);
        submit(player::MSG_PLAYER_CHANGE_APPEARANCE_REQ{.appearancetype = kind(), .appearanceid = one.id},
               [this] { drawUI(); }, {.toast = kind() == HeadState::Head ? 1089 /*头像更换成功*/ : 1090 /*更换成功*/});
    }

    void goAndEarn() {
        const auto title = g_tab<TAB_RoleTitle>(selection().id);
        if (!title) return;
        const int64_t source = title->Sourse;
        if (source == source::PurgatoryTitles && g_player.tower_process < globalValue(PURGATORY_FLOOR))
            return g_showTipsById(2002 /*无限之塔通关%s层后开启*/, {globalValue(PURGATORY_FLOOR)});
        goToPlace(source);
    }
};
SCREEN(UISpaceFigure)
