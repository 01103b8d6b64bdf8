/*
 * Shows one secret's picture over a dimmed background, loading it for each showing and disposing
 * of it afterwards. open() leads the way: it stores the name from which key() makes the asset
 * names, has the panel shown, and if no texture came of it hides the panel again and tells the
 * player. A tap closes the panel.
 */
#include "app/menu/settings/panelbonusbig.h"

#include "app/menu/app.h"

namespace menu {

static constexpr double dimWidth = 2720, dimHeight = 1880;  // covers the screen also while the panel moves
static constexpr double moveTime = 0.4;
static constexpr double comesFrom = -300, firstScale = 1.2;
static constexpr double leavesTo = 300, lastScale = 0.8;

PanelBonusBig::PanelBonusBig() {
    auto* blackBg = add(make<stage::Quad>(dimWidth, dimHeight, 0));
    blackBg->centrePivot();
    blackBg->alpha = dimness;
    Util::setOnClick(*blackBg, [this] { app().play(hideAnim()); });
    imgBig_ = add(make<stage::Image>());
    imgBig_->name = "bonus_big";
    // Lets taps on the picture through to the background, which closes the panel.
    imgBig_->touchable = false;
}

stage::Story PanelBonusBig::open(std::string secretName) {
    // While the panel is in use its name must stay, because hide() disposes of the asset by key().
    if (!is("hide")) co_return;
    secretName_ = secretName;
    co_await showAnim();
    if (imgBig_->region().texture) co_return;
    co_await hideAnim();
    co_await app().tell(Message::pictureDamaged);
}

static stage::Wait loaded(const AssetDescriptor& file) {
    // Turns the loader's callback into something a story can await. The descriptor is captured by
    // value, so the wait has its own copy.
    return stage::Wait([file](stage::Owner&, stage::Resume resume) { app().assetsManager.loadAsset(file, resume); });
}

stage::Story PanelBonusBig::show() {
    // Unseen while the file loads; the starting place and scale are set only after that.
    alpha = 0;
    const std::string picture = key() + "_big";
    const AssetDescriptor file{.type = "AssetsBundle",
                               .name = picture,
                               .path = std::string(menuFolder) + "bonuses_big/" + picture,
                               .isEncrypt = true,
                               .groups = {{"first", {{.type = "Texture", .name = key(), .path = picture + ".webp"}}}}};
    co_await loaded(file);
    imgBig_->setRegion(app().assetsManager.getTexture(key()));
    imgBig_->centrePivot();
    x = comesFrom;
    setScale(firstScale);
    co_await tweened(this, moveTime, {.x = 0, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
}

stage::Story PanelBonusBig::hide() {
    co_await tweened(this, moveTime,
                     {.x = leavesTo, .scaleX = lastScale, .scaleY = lastScale, .alpha = 0, .style = ease::inOut});
    // The image lets go of the texture before the asset is disposed of.
    imgBig_->setRegion({});
    app().assetsManager.disposeAsset(key());
}

}  // namespace menu
