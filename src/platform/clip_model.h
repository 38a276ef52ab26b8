#pragma once
#include <map>
#include <memory>

#include "platform/clip.h"

// A file of clips, read once and shared by all that play them.
struct ClipModel {
    struct Clip {
        ClipInfo info;
        std::string ends;  // the event that a model's own clip of this name surely has
    };
    std::map<std::string, Clip, std::less<>> clips;
    std::string first;  // the clip that stands in for those of unknown names

    // Never null: what cannot be read is reported with its place and left out.
    static std::shared_ptr<const ClipModel> read(const std::string& text, const std::string& file);

    // The model's own file, null when there is none; and what stands in for it.
    static std::shared_ptr<const ClipModel> own(ClipKind, std::string_view id);
    static std::shared_ptr<const ClipModel> standIn(ClipKind, ClipUse);
};
