#pragma once
#include <cstdint>

// What popups need from the artifact hub. They find it with g_manager->find<ArtifactHub>("UIMagic").
struct ArtifactHub {
    virtual ~ArtifactHub() = default;
    virtual void showArtifact(int64_t configid) = 0;
    virtual void setOneKeyStop() = 0;  // ends the one-click level-up
};
