#include "kit/camp_strip.h"

std::string campMark(int64_t camp) { return Words{"common_", camp >= 1 && camp <= 5 ? 32 + camp : 32, ".png"}.text; }
std::string professionMark(int64_t heroType) { return Words{"common_", 27 + heroType, ".png"}.text; }

CampStrip::CampStrip(Node& panel, std::function<void(int64_t camp)> chosen) : _panel(panel) {
    for (const int64_t camp : {6, 1, 2, 3, 4, 5}) {
        Node& made = panel.add(widgetFrom("res/ccs/CampButton.csb", "Button_type"));
        made.name = Words{"Button_type_", camp}.text;
        made.embedded = false;
        made["Image_camp_mark"].setPicture(campMark(camp));
        made.onTap([this, chosen, camp] {
            if (camp == _camp) return;
            mark(camp);
            chosen(camp);
        });
    }
    mark(_camp);
}

void CampStrip::mark(int64_t camp) {
    _camp = camp;
    for (int64_t one = 1; one <= 6; one++) button(one)["Image_select"].setVisible(one == camp);
}
