#pragma once
#include <cstdint>

#include "platform/words.h"

class Node;

// What others ask of an open line-up and battle scene (UILine); cache/fight.h opens one. The popups that it opens get
// its fight type as `uiline`, `lineroot` or `parentUI`.
class LineScene {
public:
    virtual ~LineScene() = default;
    virtual int64_t fightType() const = 0;
    virtual bool isEditing() const = 0;  // the hero list is shown

    virtual void changeFunc() = 0;  // what the challenge button does

    // Choices for the line-up that is being edited; 0 takes an artifact or a supporter off.
    virtual void setTempLineupWeapon(int64_t configid) = 0;
    virtual void setTempLineupHearten(int64_t configid) = 0;
    virtual void chanegFormation(int64_t formationid) = 0;  // places its heroes anew by their types

    virtual void initReliefer() = 0;         // draws the reinforcement's slot again: it has been unlocked
    virtual Point getHelpLocationPos() = 0;  // its middle, on the stage

    // The cell of the hero that the running step of the strong or the weak guide names, scrolled into view; or null.
    virtual Node* getHeroNode() = 0;
    virtual Node* getWeekItemNode() = 0;
    virtual void setOperaImplantStage(int64_t storyGroup) = 0;  // the story before (1) or after (2) the battle is over
};
LineScene* findLineScene(int64_t fightType);  // 0: the one that only edits; null when it is not open
LineScene* findLineScene();                   // the one of the lowest fight type
