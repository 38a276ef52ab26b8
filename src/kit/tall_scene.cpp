#include "kit/tall_scene.h"

#include "platform/widgets/stage.h"

void showTallScene(Node& layout) {
    constexpr float TALL = 1400;
    if (Node* const scene = layout.role("stage")) scene->setVisible(Stage::current()->size().height > TALL);
}
