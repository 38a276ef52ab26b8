#pragma once
#include <array>
#include <map>
#include <memory>

#include "platform/clips/clip.h"
#include "platform/words.h"

// A file of clips, read once and shared by all that play them: parts that hang on each other, the poses they take, and
// the clips that lead from pose to pose. Models of the client's own are described in res/clips/README.md.
// As in all drawings y grows downwards.
struct ClipModel {
    // How far a part is from its place at rest. `Look` chooses one of several pictures; below 0 the model's default.
    enum Channel : uint8_t { X, Y, Turn, Wide, High, Fade, Dark, Look, channels };

    struct Moves : std::array<float, channels> {
        Moves() : std::array<float, channels>{0, 0, 0, 1, 1, 0, 0, -1} {}
    };

    using Stance = std::vector<Moves>;  // one for each part

    // True for models whose trait has one of these values, such as profession 1 or 4.
    struct Condition {
        std::string trait;
        std::vector<std::string> values;
    };

    using Conditions = std::vector<Condition>;

    struct Layer {
        std::string shapes;   // a group of res/look/; {camp} and the like are replaced by the model's traits
        std::string picture;  // or a file
        Point at;             // the position of the group's joint, or of the picture's middle
        float size = 1, shade = 0, opacity = 1;
        int from = 0, to = 1000;  // the range of the group's shapes to draw
        // If set, this layer is a shadow on the shapes of that colour slot, and is drawn in the slot's colour.
        std::string cast;
        Conditions conditions;
    };

    struct Part {
        std::string name;
        int parent = -1;
        Point joint;               // at rest, in the model's space
        float turn = 0, size = 1;  // at rest
        float late = 0;            // seconds by which it moves later than the others, as hair and capes do
        bool bare = false;         // without the rim of paper
        bool steady = false;       // keeps its direction when the parent turns
        Conditions conditions;
        std::vector<Layer> layers;  // drawn together as one picture
    };

    struct Move {
        size_t part;
        Channel channel;
        float value;
        bool more;  // true: added to the value that would hold without this move
    };

    struct Pose {
        std::string name;
        Conditions conditions;
        std::vector<Move> moves;
    };
    enum class Ease : uint8_t { Soft, Even, In, Out, Over, Hold };  // Hold: stays, and jumps at its end

    struct Key {
        double at = 0;
        Ease ease = Ease::Soft;  // of the movement towards this key
        std::string pose;
        Conditions conditions;
        std::vector<Move> moves;
    };

    struct Clip {
        ClipInfo info;
        std::string ends;  // the event that every clip of this name must have in a model's own file
        // Duration of the movement in seconds. It can cover several rounds of a loop, or only a part of one.
        double span = 0;
        std::string looped;  // the clip whose movement replaces this one when it loops
        // For a loop: small figures show it as so many prepared pictures. With 0 all parts are always drawn.
        int frames = 0;
        std::vector<Key> keys;
    };

    float unit = 1;           // length of the model's unit in the units of its node
    std::vector<Part> parts;  // from the back to the front, parents first
    size_t behind = 0;        // the first so many parts lie behind the rims of all others
    std::vector<Pose> poses;  // the one without a name gives the values that other poses leave out
    std::map<std::string, Clip, std::less<>> clips;
    std::string first;  // the clip that is played for unknown names
    std::map<std::string, std::vector<std::pair<std::string, std::string>>, std::less<>> skins;  // traits and colours
    std::map<std::string, Point, std::less<>> anchors;                                           // in the node's space

    // Never null: what cannot be read is reported with its place and left out.
    static std::shared_ptr<const ClipModel> read(const std::string& text, const std::string& file);

    // `own` reads the model's own file and returns null if there is none. `standIn` returns the default.
    static std::shared_ptr<const ClipModel> own(ClipKind, std::string_view id);
    static std::shared_ptr<const ClipModel> standIn(ClipKind, std::string_view id, ClipUse = ClipUse::None);

    // The clip of this name, otherwise the one named `first`. Null if there are no clips.
    const Clip* clip(std::string_view name) const;
};
