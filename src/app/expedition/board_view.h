#pragma once
#include <array>
#include <map>

#include "cache/expedition_board.h"
#include "platform/widgets/node.h"

namespace expedition {

// A board in the view "ScrollView_1": its ground, what stands on it by the records of ExpeditionCache, and the figure.
class BoardView {
public:
    using Tap = std::function<void(int64_t blockid)>;
    BoardView(Node &screen, const Board &, int64_t levelid, const Tap &);

    void updateSingleBlock(int64_t blockid);
    void bounce(int64_t blockid);
    void lockBlockScreen(int64_t blockid);  // scrolls it into sight
    void hideWhatIsFar();

    void putFigure(int64_t blockid);  // at once; a step under way ends without calling `arrived`
    void stepFigure(int64_t from, int64_t to, Fn arrived);
    void restFigure();

private:
    struct Drawn {
        Node *block = nullptr, *tile = nullptr, *edge = nullptr;  // the last two only where there is ground
    };

    const Board &_board;
    Node &_templates, &_view, &_map;
    std::map<int64_t, Drawn> _drawn;
    Node *_figure = nullptr, *_body = nullptr, *_light = nullptr;
    int64_t _stand = 0;
    std::array<Node *, 6> _steps{};  // marks on the blocks that he can reach with one step

    Point getBlockPos(int64_t blockid) const;  // of its bottom left corner
    Point middleOf(int64_t blockid) const;
    void addBlock(const Block &, int64_t levelid, const Tap &);
    void addMist();
    void addFerry();
    void addFigure();
    void showSteps(bool shown);
};

}  // namespace expedition
