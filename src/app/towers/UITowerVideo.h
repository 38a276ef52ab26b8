#pragma once
#include "frame/ui_base.h"
#include "proto/tower.h"

// The clears of a floor that can be watched. Opened with `loglist`: the one with the lowest power, and the latest.
class UITowerVideo : public UIBase {
public:
    using Clears = std::vector<tower::ClearLog>;
    static Value sampleClears();

protected:
    enum Entry : size_t { Lowest, Latest, Own };
    const std::shared_ptr<Clears> loglist = _args["loglist"].to<Clears>();

    void onInit() override;
    void drawUI() override;
    void drawVideoData(Node& panel, Entry);  // hides it where the list has no such entry
};
