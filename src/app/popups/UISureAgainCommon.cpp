#include "frame/frame.h"

// A plain question. setData takes `des`, the text, `callBack` for OK and `cancelBack` for Cancel or a tap beside the
// dialog. With `connectFail` the connection is lost, and every way out runs `callBack`. As "UISureAgainSellItem" it
// asks before items are sold; `num` is their number.
class UISureAgainCommon : public UIBase {
    const bool sells;
    Value question;

public:
    explicit UISureAgainCommon(bool sells = false) : sells(sells) {}

private:
    void onInit() override {
        needPlayUIAction = !g_IsInGuide();
        nodes["Button_sure"].onTap([this] { leave("callBack"); });
    }

    void setData(const Value& data) override {
        question = data;
        nodes[sells ? "Text_num" : "Text_des"].setText(question[sells ? "num" : "des"].toText());
    }

    void closeUI() override { leave(question["connectFail"].toBool() ? "callBack" : "cancelBack"); }

    void leave(const char* answer) {
        const Value run = question[answer];
        close();
        run.call();
    }
};
SCREEN(UISureAgainCommon)
SAMPLE(UISureAgainCommon, {{"des", "确定删除这位好友吗？"}})
SCREEN_AS(UISureAgainCommon, "UISureAgainSellItem", true)
SAMPLE(UISureAgainSellItem, {{"num", 12}})
