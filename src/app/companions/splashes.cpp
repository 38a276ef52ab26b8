// A companion has joined or reached a level, and a feature has opened.
#include "frame/guide.h"
#include "kit/amount.h"
#include "kit/celebrate.h"
#include "kit/companion_widgets.h"
#include "kit/effect.h"
#include "kit/line_scene.h"
#include "tables/source.h"

static constexpr int64_t COMPANIONS = 41, REINFORCEMENT = 113;  // rows of TAB_Source

// Shows the companion's card while the hearts fly. Then it opens UISupportUp with its own arguments.
class UISupportLvUp : public UIBase {
    const Value args = _args.offered();

    void onInit() override {
        for (const char* handedOn : {"curlv", "nxtlv", "activate"}) _args.ignore(handedOn);
        drawCompanionCard(nodes, *_args["hearten"].to<Companion>());
        celebrate(nodes);
        playEffect(nodes["Panel_heart_effect"], 109, "meihuo", [this] { delayFunc([this] { close(); }); });
    }

    void onExit() override { g_openDlgWithName("UISupportUp", DlgManager::_window, args); }
};
SCREEN(UISupportLvUp)
KIND(UISupportLvUp, Result)
SAMPLE(UISupportLvUp, {{"hearten", sampleCompanion()}, {"curlv", 13}, {"nxtlv", 14}})

// Opened with `hearten`, the record, and either `activate` or the levels `curlv` and `nxtlv`.
class UISupportUp : public UIBase {
    const Companion shown = *_args["hearten"].to<Companion>();
    const bool activate = _args["activate"].toBool();
    const int64_t curlv = _args["curlv"].toInt(), nxtlv = _args["nxtlv"].toInt();

    void onInit() override {
        drawCompanionStage(nodes, shown.configid);
        loopEffect(nodes["Panel_heart_effect"], 122).setScale(.6f);
        celebrate(nodes);
        nodes["Image_up_bg"].setVisible(!activate);
        nodes["Image_up_bg_max"].setVisible(activate);
        nodes["Text_now_lv"].setText(levelText(curlv));
        nodes["Text_next_lv"].setText(levelText(nxtlv));
        nodes["Text_now_lv_max"].setText(levelText(shown.lv));
        const std::string_view line = speak(shown.configid, activate ? Occasion::Joined : Occasion::Level).s_Voice;
        nodes["Text_chat"].setText(line).parent->setVisible(!line.empty());
        nodes["Panel_beauty"].onTap([this] { close(); });
    }

    void onExit() override {
        if (!HeartenCache->heartennum())
            g_openDlgWithName("UISupportOpen", DlgManager::_window, {{"Sourceid", COMPANIONS}});
        if (activate) send(hearten::MSG_HEARTEN_LIST_REQ{});
    }
};
SCREEN(UISupportUp)
KIND(UISupportUp, Result)
SAMPLE(UISupportUp, {{"hearten", sampleCompanion()}, {"curlv", 13}, {"nxtlv", 14}})

// Announces the feature `Sourceid`. The reinforcement flies to its slot in the line-up scene.
class UISupportOpen : public UIBase {
    const int64_t source = _args["Sourceid"].toInt();
    bool leaving = false;

    void onInit() override {
        const auto row = g_tab<TAB_Source>(source);
        nodes["Text_name"].setText(row->s_Name);
        nodes["Text_tip"].setText(row->s_Describe);
        nodes["Image_support"].setPicture({"res/icon/UIOpenSystemBig/open_systembig_icon_", row->Icon, ".png"});
        celebrate(nodes);
    }

    void closeUI() override {
        if (std::exchange(leaving, true)) return;
        LineScene* const scene = source == REINFORCEMENT ? findLineScene() : nullptr;
        if (scene)
            flyTo(scene->getHelpLocationPos());
        else
            close();
        g_checkNeedGuildTask();
    }

    void flyTo(Point slot) {
        constexpr double FLIGHT = .3;
        nodes["Text_tip"].setVisible(false);
        Node& sign = nodes["Panel_support"];
        const Point from = sign.parent->fromStage(sign.centre()), to = sign.parent->fromStage(slot);
        const auto land = [this] {
            close();
            if (LineScene* scene = findLineScene()) scene->initReliefer();
        };
        sign.run(sequence({together({fadeTo(0, FLIGHT), moveBy({to.x - from.x, to.y - from.y}, FLIGHT)}), call(land)}));
    }
};
SCREEN(UISupportOpen)
SAMPLE(UISupportOpen, {{"Sourceid", COMPANIONS}})
