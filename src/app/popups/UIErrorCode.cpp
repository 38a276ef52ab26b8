#include "frame/frame.h"

// Tells a developer what went wrong. Opened with a list of one text; a tap closes it.
class UIErrorCode : public UIBase {
    void onInit() override { nodes["Text_error"].setText(_args[0].toText()); }
};
SAMPLE(UIErrorCode, Value::list({"UIMail: vector::_M_range_check"}))
SCREEN(UIErrorCode)
