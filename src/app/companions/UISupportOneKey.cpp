#include "kit/companion_widgets.h"

// What free dates have brought: the lists `add_exp` and `heartenid`, an entry for each date.
class UISupportOneKey : public UIBase {
    const Value gains = _args["add_exp"], companions = _args["heartenid"];

    void onInit() override {
        nodes["ListView_show"].fill(gains.items(), [this](Node& cell, const Value& gain, int place) {
            const int64_t configid = companions[place].toInt();
            cell["Image_character"].setPicture(companionPicture("show_", configid));
            cell["Text_name"].setText(g_tab<TAB_Hearten>(configid)->s_Name);
            cell["Text_ex"].setText(gain.toInt() ? g_getStrById(1443 /*经验+%s*/, {gain.toInt()})
                                                 : g_getStrById(1454 /*已达到最高等级*/));
        });
    }
};
SCREEN(UISupportOneKey)
SAMPLE(UISupportOneKey, {{"add_exp", Value::list({12, 0, 9})}, {"heartenid", Value::list({101, 102, 103})}})
