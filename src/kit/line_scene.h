#pragma once
#include <cstdint>

#include "platform/words.h"

class Node;

// The open line-up and battle scene (UILine), for other screens. To open one use cache/fight.h. The popups that the
// scene opens get its fight type as `uiline`, `lineroot` or `parentUI`, and find the scene by that.
class LineScene {
public:
    virtual ~LineScene() = default;
    virtual int64_t fightType() const = 0;
    virtual bool isEditing() const = 0;  // the hero list is shown

    virtual void changeFunc() = 0;  // does what the challenge button does

    // Change the line-up that is being edited. 0 removes the artifact or the supporter.
    virtual void setTempLineupWeapon(int64_t configid) = 0;
    virtual void setTempLineupHearten(int64_t configid) = 0;
    virtual void chanegFormation(int64_t formationid) = 0;  // also rearranges the heroes by their types

    virtual void initReliefer() = 0;         // call this when the slot of the reinforcement has been unlocked
    virtual Point getHelpLocationPos() = 0;  // the middle of that slot, on the stage

    // For the strong and the weak guide: the cell of the hero that the current step names. They scroll to it, or return
    // null.
    virtual Node* getHeroNode() = 0;
    virtual Node* getWeekItemNode() = 0;
    virtual void setOperaImplantStage(int64_t storyGroup) = 0;  // the story before (1) or after (2) the battle is over
};

LineScene* findLineScene(int64_t fightType);  // null if none is open; 0: the scene that only edits
LineScene* findLineScene();                   // of several scenes the one with the lowest fight type
