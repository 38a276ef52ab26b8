#pragma once
#include "cache/ArtifactCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "tables/skill.h"

// What the artifact screens share.

// How an artifact looks. If it wears a skin, these are the skin's name and pictures.
struct ArtifactLook {
    std::string name;
    int64_t icon = 0, model = 0;

    std::string picture() const { return Words{"res/icon/Magic/magic_", icon, ".png"}.text; }
    std::string skillPicture() const { return Words{"res/icon/UIMagic/magic_skill_", icon, ".png"}.text; }
};

ArtifactLook lookOf(int64_t configid, int64_t skinid);
ArtifactLook lookOf(int64_t configid);     // the player's own
std::string refineMark(int64_t refinelv);  // "【精炼+3】"

// Puts the model on the holder's lower edge, grey while it is locked. A model that is already there keeps playing.
void showModel(Node& holder, int64_t model, const char* clip, float scale, bool locked = false);

const TAB_Skill& skillOfArtifact(int64_t configid, int64_t level);
std::string pictureOf(const TAB_Skill&);
void openSkillDetails(int64_t configid, int64_t level);
void openArtifactDetails(int64_t configid, bool maxview);

// Fills "ListView_task", "LoadingBar_progress" and "Text_progress_num". True when there is nothing left to do.
bool drawArtifactTasks(UIBase&, const std::vector<ArtifactTask>&, std::function<void(const ArtifactTask&)> claim);
void g_jump_UIHook_check_cache();  // to the idle stage
