#include "frame/frame.h"
#include "kit/rich_text.h"
#include "platform/widgets/stage.h"

// Asks the player before something happens; `confirm` opens it. A new question replaces the one that is open, and a
// running countdown goes on.
class UISureAgain : public UIBase {
    Fn ok;
    std::shared_ptr<const Confirm> how = std::make_shared<Confirm>();
    std::function<bool()> isOutdated;  // the dialog closes when this returns true
    double asked = 0;                  // when the question was set
    int64_t time = 0;                  // device time from which OK can be tapped; 0 without a countdown

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { sureAgain(); });
    }

    void setData(const Value& question) override {
        asked = g_manager->stage->now();
        ok = [question] { question["ok"].call(); };
        how = question["how"].to<Confirm>();
        isOutdated = *question["isOutdated"].to<std::function<bool()>>();
        const std::string text = question["text"].toText();
        if (how->rich)
            setQuestion(nodes["Text_tips"], text);
        else
            nodes["Text_tips"].setText(text);
        nodes["Text_sure"].setText(how->sure.text.empty() ? g_getStrById(73 /*确定*/) : how->sure);
        nodes["Text_close"].setText(how->close.text.empty() ? g_getStrById(74 /*取消*/) : how->close);
        nodes["Button_Close"].setVisible(!how->hideCancel);
        // If OK is the only answer and changes nothing, a tap beside the dialog closes it, too.
        nodes["Image_28"].setVisible(how->hideCancel && !how->keepOpen && !how->cancel && !how->quit);
        if (how->seconds > 0) time = deviceTime() + int64_t(how->seconds);
        update();
    }

    void update() override {
        if (isOutdated && isOutdated()) return close();
        if (!time) return;
        const int64_t left = time - deviceTime();
        if (left <= 0) time = 0;
        nodes["Text_sure"].setText(left > 0 ? Words({g_getStrById(73 /*确定*/), "(", left, ")"})
                                            : g_getStrById(73 /*确定*/));
        nodes["Button_Sure"].setBright(left <= 0).setTouchable(left <= 0);
    }

    void sureAgain() {
        if (g_manager->stage->now() - asked < UnderFinger::SEEN) return;  // the tap was meant for the question before
        const Fn run = ok;
        close();
        if (run) run();
    }

    // Questions that the client asks by itself stay open when the player goes elsewhere.
    bool belongsTo(std::string_view) const override { return how->layer >= DlgManager::_tips; }

    void closeUI() override {
        const auto asked = how;
        if (!asked->keepOpen || !asked->key.text.empty()) close();
        if (asked->cancel) asked->cancel();
        if (asked->quit) g_manager->quit = true;
    }
};
SCREEN(UISureAgain)
SAMPLE(UISureAgain, {{"text", "是否花费#I(T0)res/icon/Item/item_8002.png#C(#1580C4)50#C(#FFFFFF)购买英雄栏位？"},
                     {"how", std::make_shared<Confirm>(Confirm{.rich = true})}})
