#include "kit/companion_widgets.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/attribute.h"
#include "tables/global_value.h"

using namespace hearten;

// The companions that the player owns, all that there are, and the bonuses that his own give the heroes.
class UISupport : public UIBase {
    enum Page { Owned = 1, Gallery, Bonuses };
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};
    int64_t shownWait = -1;

    void onInit() override {
        nodes["Button_details"].onTap([] { g_openRule(34 /*应援说明*/); });
        nodes["Button_date"].onTap([this] { date(); });
        nodes["CheckBox_choice"].setChecked(true);
        addReddot(nodes["Button_made_friends"], [] { return HeartenCache->reddotSupportMain(); }, {.dx = -4, .dy = -4});
        addReddot(nodes["Button_date"], [] { return HeartenCache->reddotSupportFree(); }, {.dx = -5, .dy = -5});
        on([this](const MSG_HEARTEN_UPDATE_RESP& push) { takeUpdate(push.hearten); });
        on([this](const MSG_HEARTEN_FREE_INFO_RESP&) { drawDates(); });
        on([this](const MSG_HEARTEN_FREE_RESP&) { drawDates(); });
        on([this](const MSG_HEARTEN_AUTO_RESP&) { drawDates(); });
        drawOn<MSG_HEARTEN_LIST_RESP>();
        tabs.select(Owned);
    }

    void drawUI() override { tabs.select(tabs.page()); }

    void drawPage(int64_t page) {
        nodes["Panel_made"].setVisible(page == Owned);
        nodes["Panel_date"].setVisible(page == Owned);
        nodes["Panel_group"].setVisible(page == Gallery);
        nodes["Panel_overview"].setVisible(page == Bonuses);
        if (page == Owned) drawOwned();
        if (page == Gallery) drawGallery();
        if (page == Bonuses) drawBonuses();
    }

    void takeUpdate(const Companion& pushed) {
        if (const int64_t before = HeartenCache->levelBefore; before && before != pushed.lv)
            g_openDlgWithName("UISupportLvUp", DlgManager::_window,
                              {{"hearten", companionValue(pushed)}, {"curlv", before}, {"nxtlv", pushed.lv}});
        drawUI();
    }

    // --- cards ---
    static void offerSkill(Node& card, int64_t configid, int64_t level, bool owned) {
        card["Image_nature"].onTap([=] {
            if (skillRow({.configid = configid, .skilllv = level}).id < 0) return;
            openSkill(companionSkill(configid, level).id, level, owned ? SkillNext::Untold : SkillNext::Unowned);
        });
    }

    void drawOwned() {
        std::vector<Companion> owned;
        for (const auto& [configid, one] : HeartenCache->hearten) owned.push_back(one);
        nodes["ListView_list_made"].fill(std::move(owned), [this](Node& cell, const Companion& one) {
            Node& card = cell["Panel_beauty"];
            drawCompanionCard(card, one);
            offerSkill(card, one.configid, one.skilllv, true);
            card.onTap([one] {
                g_openDlgWithName("UISupportMain", DlgManager::_ui, {{"support", companionValue(one)}});
            });
            addReddot(card, [id = one.configid] { return HeartenCache->reddotHeartenEach(id); },
                      {.dx = -14, .dy = -14});
        });
        drawDates();
    }

    void drawGallery() {
        std::vector<const TAB_Hearten*> rows = listedCompanions();
        rows.push_back(nullptr);  // the card of those to come
        nodes["ListView_show_made"].fill(std::move(rows), [](Node& cell, const TAB_Hearten* row) {
            cell["Panel_stay"].setVisible(!row).onTap([] { g_showTipsById(2352 /*新的伙伴正在赶来，敬请期…*/); });
            Node& card = cell["Panel_beauty"].setVisible(row);
            if (row) drawGalleryCard(card, *row);
        });
    }

    static void drawGalleryCard(Node& card, const TAB_Hearten& row) {
        const bool owned = HeartenCache->owns(row.id);
        drawCompanionCard(card, {.configid = row.id, .skilllv = 1}, owned);
        card["Image_bg"].setPicture({"res/icon/Support/support_show_", owned ? "bg" : "mask", ".png"});
        card["Panel_att"].setVisible(false);
        card["Panel_lock"].setVisible(true);
        card["Text_access"].setText(g_getStrById(1436 /*%s*/, {row.s_Open}));
        card["Text_introduce"].setText(row.s_Des);
        offerSkill(card, row.id, grownCompanion(row.id).skilllv, false);
        card.onTap([id = row.id] { openCompanionPreview(id); });
    }

    void drawBonuses() {
        Bonus plain, percent;
        for (const auto& [configid, one] : HeartenCache->hearten)
            for (const List::Pair& part : wholeBonus(one))
                (g_tab<TAB_Attribute>(part.id)->Percent == 2 ? percent : plain).push_back(part);
        drawBonus(nodes["ListView_base"], plain);
        drawBonus(nodes["ListView_likability"], percent);
    }

    // --- free dates ---
    void drawDates() {
        nodes["Text_energy"].setText(
            g_getStrById(1433 /*免费约会：%s/%s*/, {HeartenCache->free_count, HeartenState::mostFreeDates()}));
        update();
    }

    void update() override {
        const int64_t due = HeartenCache->free_time + globalValue(FREE_DATE_SECONDS);
        const int64_t wait = std::max<int64_t>(due - g_server_time, 0);
        if (tabs.page() != Owned || std::exchange(shownWait, wait) == wait) return;
        setRich(nodes["Text_countdown"].setVisible(wait > 0),
                g_getStrById(1803 /*%s后恢复一次免费约会*/, {g_getLeaveTimeH(wait)}));
    }

    void date() {
        if (HeartenCache->free_count <= 0) return g_showTipsById(1720 /*免费约会次数已用完*/);
        if (nodes["CheckBox_choice"].checked())
            g_submit(MSG_HEARTEN_AUTO_REQ{},
                     [](const MSG_HEARTEN_AUTO_RESP& answer) { showDates(answer.add_exp, answer.heartenid); },
                     {.costs = true});
        else
            g_submit(MSG_HEARTEN_FREE_REQ{},
                     [](const MSG_HEARTEN_FREE_RESP& answer) { showDates({answer.add_exp}, {answer.heartenid}); },
                     {.costs = true});
    }

    static Value listOf(const std::vector<int64_t>& numbers) {
        return Value::list(std::vector<Value>(numbers.begin(), numbers.end()));
    }

    static void showDates(const std::vector<int64_t>& gains, const std::vector<int64_t>& companions) {
        g_openDlgWithName("UISupportOneKey", DlgManager::_window,
                          {{"add_exp", listOf(gains)}, {"heartenid", listOf(companions)}});
    }
};
SCREEN(UISupport)
