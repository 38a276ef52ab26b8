#include "kit/celebrate.h"

#include "cache/player.h"
#include "frame/dlg_manager.h"
#include "platform/widgets/particles.h"

static void swing(Node& lantern, float side) {  // it hangs from its upper end
    lantern.setAnchor(.5f, 1).setRotation(side * 9);
    const auto to = [side](float degrees, double seconds) {
        return eased(rotateTo(side * degrees, seconds), Ease::InOut);
    };
    lantern.run(sequence({to(-6, .7), to(4, .9), repeat(sequence({to(-2.5f, 1.5), to(2.5f, 1.5)}))}));
}

void celebrate(Node& layout) {
    if (Node* rays = layout.role("rays")) {
        rays->setOpacity(0).run(sequence({wait(.12), fadeTo(1, .3)}));
        rays->run(repeat(sequence({rotateTo(360, 90), call([rays] { rays->setRotation(0); })})));
    }
    if (Node* sparks = layout.role("sparks"))
        Particles::on(*sparks, {.each = 9, .life = 1.3f, .speed = 60, .fall = -30, .around = sparks->size()});
    if (Node* left = layout.role("lantern.left")) swing(*left, 1);
    if (Node* right = layout.role("lantern.right")) swing(*right, -1);
}

void g_checkLevelUp() {
    if (g_player.lv > g_player.last_lv) g_openDlgWithName("UILevelUp");
}

void stamp(Node& word) {
    word.setOpacity(0).setScale(2.6f);
    word.run(sequence({wait(.22), together({fadeTo(1, .12), eased(scaleTo(1, .2), Ease::In)}), scaleTo(1.12f, .07),
                       scaleTo(1, .09)}));
}
