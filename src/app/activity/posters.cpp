#include "app/activity/ActBase.h"
#include "kit/jump.h"

// Announces a new hero.
class UIActivityNewHero : public ActBase {
    void uiInit() override {
        nodes["Image_title"].setPicture("res/icon/UIActivityNewHero/activitynewhero_title_525101.png");
        nodes["Image_earth"].setPicture("res/icon/UIActivityNewHero/activitynewhero_name_525101.png");
    }
};
SCREEN(UIActivityNewHero)

// A poster whose button leads to the place that the record's first rule names.
class UIActivityWindows : public ActBase {
    static constexpr size_t PLACE = 3;  // a place in the conditions

    void uiInit() override {
        nodes["Button_go"].onTap([this] {
            const auto place = g_tab<TAB_Source>(reader->rule.empty() ? 0 : conditionOf(reader->rule[0], PLACE));
            if (place) goToPlace(place->id);
        });
    }
};
SCREEN(UIActivityWindows)
