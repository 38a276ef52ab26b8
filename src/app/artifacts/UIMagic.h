#pragma once
#include <cstdint>

// What its popups ask of the artifact hub: g_manager->find<ArtifactHub>("UIMagic").
struct ArtifactHub {
    virtual ~ArtifactHub() = default;
    virtual void showArtifact(int64_t configid) = 0;
    virtual void setOneKeyStop() = 0;  // ends the one-click level-up
};
