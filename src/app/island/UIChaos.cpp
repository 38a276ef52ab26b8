#include "app/island/chaos_screen.h"
#include "frame/week.h"
#include "kit/countdown.h"
#include "kit/popups.h"
#include "tables/hero.h"

using namespace chaos;

// The five chaos realms: one is open on each weekday, all at the weekend.
class UIChaos : public ChaosScreen {
    static constexpr const char* REALMS[] = {"science", "ice", "combat", "god", "devil"};
    std::map<int64_t, std::shared_ptr<ChaosRace>> records;  // by realm; UIChaosMain updates its realm's record, too

    void onInit() override {
        ChaosScreen::onInit();
        nodes["Button_explain"].onTap([] { g_openRule(32 /*异界裂隙*/); });
        nodes["Button_rank"].onTap([this] { showRank(); });
        on([this](const MSG_CHAOS_INIT_RESP& answer) {
            for (const ChaosRace& told : answer.race) *recordOf(told.race) = told;
            drawCounts();
        });
        submit(MSG_CHAOS_INIT_REQ{});
        drawUI();
    }

    std::shared_ptr<ChaosRace> recordOf(int64_t race) {
        std::shared_ptr<ChaosRace>& record = records[race];
        if (!record) record = std::make_shared<ChaosRace>();
        return record;
    }

    // On weekdays the realm of the day takes the larger spot in the middle. At the weekend all are the same size.
    void arrange() {
        Node* const middle = nodes.find("Panel_spot_3");
        if (!middle || middle->children.empty()) return;  // a layout that has its own arrangement
        size_t open = 0, today = 0;
        for (size_t i = 0; i < std::size(REALMS); ++i)
            if (isRealmOpen(*g_tab<TAB_ChaosType>(int64_t(i) + 1), g_server_time)) {
                ++open;
                today = i;
            }
        middle->setAnchor(.5f, .5f).setScale(open == 1 ? 1.35f : 1);
        Node& chosen = nodes[{"Button_", REALMS[today]}];
        Node* const spot = chosen.parent;
        if (open != 1 || !spot || spot == middle) return;
        spot->add(middle->children[0]->take());
        middle->add(chosen.take());
    }

    void drawUI() override {
        arrange();
        int64_t race = 0;
        for (const char* name : REALMS) drawRealm(name, ++race);
        drawCounts();
    }

    static std::string closedLabel(const TAB_ChaosType& realm) {
        std::string label;
        for (const int64_t day : realm.u_Day)
            if (day >= 1 && day <= 5) label = g_getStrById(1267 /*周一、周六、周日开放*/ + day - 1);
        return label;
    }

    void drawRealm(const char* name, int64_t race) {
        const TAB_ChaosType& realm = *g_tab<TAB_ChaosType>(race);
        const bool open = isRealmOpen(realm, g_server_time);
        Node& button = nodes[{"Button_", name}];
        nodes[{"Text_", name}].setText(realm.s_Name);
        button["Image_head"]
            .setPicture({"res/icon/Race/race_", g_tab<TAB_Hero>(realm.Heroid)->HeroRace, ".png"})
            .setGrey(!open);
        button["Image_gate"].setPicture({"look/rifts/", name, open ? "" : "-closed"});
        setFloating(button["Panel_float"], open);

        Node& time = button["Text_time"].setColor(open ? Color{0x6E, 0xDD, 0xC6} : Color{0xAC, 0x9D, 0xD3});
        stopCountdown(time.setText(closedLabel(realm)));
        if (open) countdown(time, dayStart(g_server_time, 1), {.text = 2096 /*剩余%s*/});
        button.onTap([this, &realm, race, open] {
            if (!open) return g_openTips(closedLabel(realm));
            g_openDlgWithName("UIChaosMain", DlgManager::_ui, {{"_type", race}, {"data", recordOf(race)}});
        });
    }

    static void setFloating(Node& gate, bool floats) {
        gate.stopAll();
        gate.setPosition(0, 0);
        if (floats) gate.run(repeat(sequence({moveTo({0, 6}, 1.2), moveTo({0, 0}, 1.2)})));
    }

    void showRank() {
        submit(MSG_CHAOS_RANK_REQ{}, [](const MSG_CHAOS_RANK_RESP& answer) {
            g_openDlgWithName("UIChaosRank", DlgManager::_window,
                              {{"loglist", std::make_shared<std::vector<ChaosActor>>(answer.actor)}});
        });
    }
};
SCREEN(UIChaos)
