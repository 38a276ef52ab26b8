#include "app/island/maze_widgets.h"
#include "frame/guide.h"
#include "kit/party_picker.h"

// Chooses the heroes of a new run through the maze.
class UIMazeLine : public PartyPicker {
    void onInit() override {
        PartyPicker::onInit();
        on([this](const maze::MSG_MAZE_OPEN_RESP&) {
            if (mazeData().herolist.empty()) return;
            close();
            g_openDlgWithName("UIMaze", DlgManager::_ui);
        });
    }

    void filledAtOnce() override {
        if (g_IsInGuide()) g_checkLearnTaskEnd(name());
    }

    void done(const std::vector<int64_t>& heroids) override {
        if (isMazeReloading()) return;  // the heroes are chosen, and the maze opens by itself
        const auto enter = [this, heroids] { submit(maze::MSG_MAZE_SETHERO_REQ{.id = heroids}, {.alone = true}); };
        if (heroids.size() == PLACES)
            enter();
        else
            confirm(g_getStrById(1429 /*上阵的英雄不足5名，确定…*/), enter, {.rich = true});
    }
};
SCREEN(UIMazeLine)
