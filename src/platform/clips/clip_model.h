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
    // How far a part is from its place at rest. `Look` chooses one of several pictures, below 0 the model's own.
    enum Channel : uint8_t { X, Y, Turn, Wide, High, Fade, Dark, Look, channels };
    struct Moves : std::array<float, channels> {
        Moves() : std::array<float, channels>{0, 0, 0, 1, 1, 0, 0, -1} {}
    };
    using Stance = std::vector<Moves>;  // one for each part

    // Holds for models with one of these values: profession 1 or 4.
    struct Condition {
        std::string trait;
        std::vector<std::string> values;
    };
    using Conditions = std::vector<Condition>;

    struct Layer {
        std::string shapes;   // a group of res/look/, {camp} and the like stand for the model's traits
        std::string picture;  // or a file
        Point at;             // where the group's joint lies, or the middle of the picture
        float size = 1, shade = 0, opacity = 1;
        int from = 0, to = 1000;  // some of the group's shapes
        std::string cast;         // the slot that this shape's shadow falls on: then it is drawn as that
        Conditions conditions;
    };
    struct Part {
        std::string name;
        int parent = -1;
        Point joint;               // at rest, in the model's space
        float turn = 0, size = 1;  // at rest
        float late = 0;            // seconds behind the others: hair and capes follow
        bool bare = false;         // without the rim of paper
        bool steady = false;       // keeps its direction when the parent turns
        Conditions conditions;
        std::vector<Layer> layers;  // baked into one picture
    };
    struct Move {
        size_t part;
        Channel channel;
        float value;
        bool more;  // added to what holds without it
    };
    struct Pose {
        std::string name;
        Conditions conditions;
        std::vector<Move> moves;
    };
    enum class Ease : uint8_t { Soft, Even, In, Out, Over, Hold };  // Hold: jumps there at its end
    struct Key {
        double at = 0;
        Ease ease = Ease::Soft;  // of the way to this key
        std::string pose;
        Conditions conditions;
        std::vector<Move> moves;
    };
    struct Clip {
        ClipInfo info;
        std::string ends;    // the event that a model's own clip of this name surely has
        double span = 0;     // seconds that the movement lasts: several rounds of a loop, or a part of one
        std::string looped;  // the clip whose movement it shows when it is played over and over
        int frames = 0;      // of a loop that small figures show in so many pictures; 0: always part by part
        std::vector<Key> keys;
    };

    float unit = 1;           // of the model's space, in those of its node
    std::vector<Part> parts;  // from the back to the front, parents first
    size_t behind = 0;        // so many of them lie behind the rims of all others
    std::vector<Pose> poses;  // the nameless one holds wherever another says nothing
    std::map<std::string, Clip, std::less<>> clips;
    std::string first;  // the clip that stands in for those of unknown names
    std::map<std::string, std::vector<std::pair<std::string, std::string>>, std::less<>> skins;  // traits and colours
    std::map<std::string, Point, std::less<>> anchors;                                           // in the node's space

    // Never null: what cannot be read is reported with its place and left out.
    static std::shared_ptr<const ClipModel> read(const std::string& text, const std::string& file);

    // The model's own file, null when there is none; and what stands in for it.
    static std::shared_ptr<const ClipModel> own(ClipKind, std::string_view id);
    static std::shared_ptr<const ClipModel> standIn(ClipKind, std::string_view id, ClipUse = ClipUse::None);

    // That of the name, else the first one; null without any.
    const Clip* clip(std::string_view name) const;
};
