#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// The privacy policy {sender = "Privacy"} or the user agreement.
class UILoginAgree : public UIBase {
    enum : int64_t { HEADING = 1, TEXT };

    struct Paragraph {
        int64_t type;
        std::string text;
    };

    void onInit() override {
        const bool privacy = _args["sender"].toText() == "Privacy";
        nodes["Text_Title"].setText(
            g_tab<TAB_local>(privacy ? 2007 /*《隐私政策》*/ : 1990 /*《用户协议》*/)->s_Describe_cn);
        std::vector<Paragraph> all;
        if (privacy)
            for (const TAB_Privacy& row : g_tabSrc<TAB_Privacy>())
                all.push_back({row.Type, std::string(row.s_Privacy)});
        else
            for (const TAB_UserAgree& row : g_tabSrc<TAB_UserAgree>())
                all.push_back({row.Type, std::string(row.s_UserAgree)});
        all.erase(
            std::remove_if(all.begin(), all.end(), [](auto& one) { return one.type != HEADING && one.type != TEXT; }),
            all.end());
        nodes["ListView_publicword"].fill(all, [](Node& cell, const Paragraph& paragraph) {
            cell["Panel_title"].setVisible(paragraph.type == HEADING);
            cell["Text_title"].setText(paragraph.text);
            setRich(cell["Text_publicword"].setVisible(paragraph.type == TEXT), "#C(#333E5F)" + paragraph.text);
        });
    }
};
SCREEN(UILoginAgree)
