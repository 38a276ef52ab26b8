#include "frame/frame.h"
#include "kit/copy.h"

// Where players meet outside the game. Opened with `qNumData`: {title, qq = the numbers}.
class UISpaceCommunity : public UIBase {
    const Value qNumData = _args["qNumData"];

    void onInit() override {
        nodes["Text_title"].setText(qNumData["title"].toText());
        nodes["ListView_explain"].fill(qNumData["qq"].items(), [](Node& row, const Value& entry) {
            const std::string number = entry.is(Value::Kind::Int) ? std::to_string(entry.toInt()) : entry.toText();
            row["Text_qq"].setText(number);
            row["Button_copy"].onTap([number] { copyForPlayer(number); });
        });
    }
};
SCREEN(UISpaceCommunity)
SAMPLE(UISpaceCommunity,
       {{"qNumData", {{"title", "欢迎加入玩家交流群"}, {"qq", Value::list({"10000001", "10000002"})}}}})
