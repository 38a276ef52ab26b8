#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// What the age on the login screen means.
class UIRightAgeTips : public UIBase {
    void onInit() override {
        nodes["ListView_explain"].fill(std::vector<LocalId>{3001, 3002, 3003, 3004}, [](Node& cell, LocalId id) {
            setRich(cell["Text_explain"], "#C(#333E5F)" + std::string(g_tab<TAB_local>(id)->s_Describe_cn));
        });
    }
};
SCREEN(UIRightAgeTips)
