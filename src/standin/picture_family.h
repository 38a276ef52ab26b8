#pragma once
#include <string>
#include <string_view>

#include "platform/paint/shapes.h"

struct DrawnIcon;

// A picture that has no file: "res/icon/Item/item_8002.png" is number 8002 of the family "item".
struct Wanted {
    std::string name;    // "item_8002"
    std::string family;  // "item", in small letters
    int64_t number = 0;

    explicit Wanted(std::string_view path);
    std::string model() const;  // "22516_1" of "herohead_22516_1": a hero and his skin
    size_t among(size_t count) const { return size_t(number % int64_t(count)); }
};

// Registers, from any source file, how the pictures of some families are drawn, with `density` pixels for each design
// unit. An empty Drawing leaves the picture to the general rules. "quality*" means all families that begin so.
//     PICTURES(medals, "arena_rank", "ladder_rank") { return tightPicture("medal-1", density); }
// Where a picture is only a group or another picture, <Picture> in res/look/ says so without code.
#define PICTURES(name, ...)                                               \
    static Drawing draw_##name(const Wanted&, float);                     \
    static const PictureFamily family_##name({__VA_ARGS__}, draw_##name); \
    static Drawing draw_##name([[maybe_unused]] const Wanted& wanted, [[maybe_unused]] float density)

struct PictureFamily {
    using Draw = Drawing (*)(const Wanted&, float density);
    PictureFamily(std::initializer_list<const char*> families, Draw);
    static Drawing draw(const Wanted&, float density);  // by whoever has registered its family
};

// A picture in design units, y downwards.
class PictureSheet {
public:
    PictureSheet(float width, float height, float density);

    // A group with its 0,0 at x, y. Drawn things have a rim of paper, pieces of the interface have none.
    void group(const std::string& name, float x, float y, float size, const Inks& inks = {}, bool rim = false);
    void model(const std::string& id, const char* pose, float x, float y, float size);  // a puppet, by its feet
    Drawing take() { return _drawing.take(); }                                          // comes last

private:
    const float _density;
    Drawing _drawing;
};

constexpr float ICON_SIDE = 98;  // of what stands in a cell of 120

Drawing iconPicture(const std::string& group, float size, float density);  // in the middle of an icon's square
Drawing iconPicture(const DrawnIcon&, float density);
Drawing fittedPicture(const std::string& group, float density);                  // as large as that square allows
Drawing tightPicture(const std::string& group, float density, bool rim = true);  // as large as the group is
Drawing headPicture(const std::string& model, float density, float radius = 11);
Drawing clearPicture();  // shows nothing
