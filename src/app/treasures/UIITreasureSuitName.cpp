#include "frame/frame.h"
#include "proto/treasure.h"

// Gives the treasure scheme `configid` another name.
class UIITreasureSuitName : public UIBase {
    static constexpr int64_t LONGEST = 6;
    const int64_t configid = _args["configid"].toInt();

    void onInit() override {
        nodes["Button_Close"].onTap([this] { closeUI(); });
        nodes["Button_Sure"].onTap([this] { sureFunc(); });
    }

    void sureFunc() {
        const std::string name = nodes["TextField_name"].text();
        if (name.empty()) return g_showTipsById(2821 /*请输入方案名*/);
        if (!g_checkDesIsOk(name)) return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
        if (g_strRellen(name) > LONGEST) return g_showTipsById(2659 /*方案名最多6个字*/);
        if (filter_spec_chars(name)) return g_showTipsById(2737 /*名字中含有不能使用的字符*/);
        g_submit(treasure::MSG_TREASURE_SCHEME_NAME_REQ{.configid = configid, .name = name});
        close();
    }
};
SAMPLE(UIITreasureSuitName, {{"configid", 1}})
SCREEN(UIITreasureSuitName)
