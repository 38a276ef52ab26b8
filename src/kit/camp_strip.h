#pragma once
#include "platform/widgets/node.h"

std::string campMark(int64_t camp);            // the picture of camp 1 to 5; of all camps for any other number
std::string professionMark(int64_t heroType);  // and that of TAB_Hero's HeroType

// Six buttons that choose a camp, "Button_type_1" to "Button_type_6"; 6 is all camps. They are put into an empty panel,
// best of style "camps".
//     CampStrip camps{nodes["Panel_camps"], [this](int64_t camp) { drawList(); }};
class CampStrip {
public:
    CampStrip(Node& panel, std::function<void(int64_t camp)> chosen);  // not told of a tap on the marked one

    void mark(int64_t camp);  // without telling
    int64_t camp() const { return _camp; }
    Node& button(int64_t camp) { return _panel[{"Button_type_", camp}]; }

private:
    Node& _panel;
    int64_t _camp = 6;
};
