#include "frame/frame.h"

// The announcement panel of the offline mode, with a poem as placeholder text. No screen opens it.
class UIAnnouncement : public UIBase {
    static constexpr const char* POEM =
        "将进酒\n李白\n"
        "君不见黄河之水天上来\n奔流到海不复回\n君不见高堂明镜悲白发\n朝如青丝暮成雪\n"
        "人生得意须尽欢\n莫使金樽空对月\n天生我材必有用\n千金散尽还复来\n"
        "烹羊宰牛且为乐\n会须一饮三百杯\n岑夫子\n丹丘生\n将进酒\n杯莫停\n"
        "与君歌一曲\n请君为我倾耳听\n钟鼓馔玉不足贵\n但愿长醉不愿醒\n"
        "古来圣贤皆寂寞\n惟有饮者留其名\n陈王昔时宴平乐\n斗酒十千恣欢谑\n"
        "主人何为言少钱\n径须沽取对君酌\n五花马\n千金裘\n呼儿将出换美酒\n与尔同销万古愁";

    void onInit() override {
        nodes["Text_desc"].setText({POEM, "\n\n", POEM});
        nodes["Button_sure"].onTap([this] { close(); });
    }
};
SCREEN(UIAnnouncement)
