#pragma once
#include "platform/widgets/node.h"

std::string campMark(int64_t camp);            // picture of camp 1 to 5; any other number: all camps
std::string professionMark(int64_t heroType);  // picture of a profession, the HeroType of TAB_Hero

// A filter by camp: adds six buttons to an empty panel, best of style "camps". They are called "Button_type_1" to
// "Button_type_6", and 6 means all camps.
//     CampStrip camps{nodes["Panel_camps"], [this](int64_t camp) { drawList(); }};
class CampStrip {
public:
    CampStrip(Node& panel, std::function<void(int64_t camp)> chosen);  // not called if the camp was chosen already

    void mark(int64_t camp);  // chooses a camp without calling `chosen`
    int64_t camp() const { return _camp; }
    Node& button(int64_t camp) { return _panel[{"Button_type_", camp}]; }

private:
    Node& _panel;
    int64_t _camp = 6;
};
