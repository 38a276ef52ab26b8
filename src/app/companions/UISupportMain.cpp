#include "kit/companion_widgets.h"

// One companion and its four tracks. Opened with `support`, its record; with `look` it is shown fully grown.
class UISupportMain : public UIBase {
    const bool look = _args["look"].toBool();
    Companion support = *_args["support"].to<Companion>();
    const Companion maxsup = grownCompanion(support.configid);
    int64_t lastLine = -1;

    void onInit() override {
        if (look) support = maxsup;
        drawCompanionStage(nodes, support.configid);
        nodes["Text_introduce"].setText(g_tab<TAB_Hearten>(support.configid)->s_Des);
        nodes["Panel_beauty"].onTap([this] { greet(); });
        offerTrack("Panel_date", "UISupportDate", &HeartenState::reddotHeartenDate);
        offerTrack("Panel_gift", "UISupportGift", &HeartenState::reddotHeartenGift);
        offerTrack("Panel_skill", "UISupportSkill", &HeartenState::reddotHeartenSkill);
        offerTrack("Panel_favour", "UISupportGood", &HeartenState::reddotHeartenGood);
        drawOn<hearten::MSG_HEARTEN_UPDATE_RESP>();
        greet();
        drawUI();
    }

    void drawUI() override {
        const auto own = HeartenCache->hearten.find(support.configid);
        if (!look && own != HeartenCache->hearten.end()) support = own->second;
        nodes["Text_date_lv"].setText(g_getStrById(1447 /*约会%s级*/, {support.lv}));
        nodes["Text_gift_lv"].setText(g_getStrById(1448 /*礼物%s个*/, {support.sealcount}));
        nodes["Text_skill_lv"].setText(g_getStrById(1449 /*技能%s级*/, {support.skilllv}));
        nodes["Text_favour_lv"].setText(g_getStrById(1450 /*好感%s级*/, {support.refinelv}));
    }

    void offerTrack(const char* panel, const char* popup, bool (HeartenState::*canGrow)(int64_t) const) {
        nodes[panel].onTap([this, popup] {
            g_openDlgWithName(
                popup, DlgManager::_window,
                {{"support", companionValue(support)}, {"look", look}, {"maxsup", companionValue(maxsup)}});
        });
        const auto dot = [this, canGrow] { return ((*HeartenCache).*canGrow)(support.configid); };
        if (!look) addReddot(nodes[panel], dot, {.dx = -8, .dy = -8});
    }

    void greet() {
        const TAB_HeartenVoice& line = speak(support.configid, Occasion::Greeting, lastLine);
        lastLine = line.id;
        nodes["Text_chat"].setText(line.s_Voice).parent->setVisible(!line.s_Voice.empty());
    }
};
SCREEN(UISupportMain)
SAMPLE(UISupportMain, {{"support", sampleCompanion()}})
