/*
 * Fetches the packs one after the other under a view of the progress, and finds files in the
 * application's folder or in the packs. The waiting is a loop that polls the source and refreshes
 * the view until the pack is here or left_ is set, by the escape key or by a click on the lowest
 * line. Whoever waits for init() asks left() afterwards which of the two has ended it.
 */
#include "app/menu/padmanager.h"

#include "app/menu/app.h"
#include "app/menu/padtranslations.h"
#include "stage/log.h"
#include "stage/module.h"

#include <algorithm>
#include <array>
#include <filesystem>

namespace fs = std::filesystem;

namespace menu {

static constexpr std::array packs{"my_asset_pack1", "my_asset_pack2"};
static constexpr std::array foldersWithoutSource{"../assetpacks/assetpack1/", "../assetpacks/assetpack2/"};
static constexpr double lookEvery = 0.1;  // seconds
static constexpr double retryAfter = 1;
static constexpr double megabyte = 1024 * 1024;

static constexpr stage::Point animationFoot{960, 620};
static constexpr stage::Point progressPlace{960, 665}, messagePlace{960, 725}, wayBackPlace{960, 960};  // the middles
static constexpr double progressSize = 32, messageSize = 25;

stage::Story PADManager::init() {
    left_ = false;
    if (!source_) co_return;
    for (const char* pack : packs) co_await bring(pack);
    // Null if the packs were here at the first look. The removed view is kept, and showProgress()
    // puts it back when it's needed again.
    if (view_) view_->removeFromParent();
}

stage::Story PADManager::bring(std::string pack) {
    using Status = PackSource::Status;
    while (!left_) {
        const Status status = source_->progress(pack).status;
        if (status == Status::here) co_return;
        showProgress();
        if (status == Status::failed) co_await pause(retryAfter);
        // After a failure a second passes before the next try, while a missing pack is fetched at
        // once. The player may have left in that second, so left_ is asked again.
        if (status != Status::coming && !left_) source_->fetch(pack);
        co_await pause(lookEvery);
    }
}

stage::Wait PADManager::pause(double seconds) {
    const auto& clock = app().owner.clock();
    return stage::until([this, &clock, end = clock.seconds() + seconds] { return left_ || clock.seconds() >= end; });
}

void PADManager::makeView() {
    view_ = make<stage::Container>();
    view_->name = "packs_progress";
    auto* animation = view_->add(app().assetsManager.getGafMovieClip("gaf_animation_level_loading"));
    const stage::Rect bounds = animation->ownBounds();
    animation->setPivot(bounds.centre().x, bounds.bottom());
    animation->setPosition(animationFoot);
    animation->play();
    line_ = view_->add(make<stage::TextField>("", progressSize));
    const auto write = [this](const std::string& text, stage::Point place) {
        auto* field = view_->add(make<stage::TextField>(text, messageSize));
        field->centrePivot();
        field->setPosition(place);
        return field;
    };
    write(downloadMessage(), messagePlace);
    Util::setOnClick(*write(wayBackMessage(), wayBackPlace), [this] { left_ = true; });
    // The view is made only once, so this listener is added only once. A key pressed while nothing
    // is being fetched is forgotten, as init() clears left_ first.
    app().signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) {
        if (key.keyCode == stage::key::escape) left_ = true;
    });
}

void PADManager::showProgress() {
    if (!view_) makeView();
    if (!view_->parent()) stage::Stage::current().root.add(view_);
    double bytes = 0, total = 0;
    for (const char* pack : packs) {
        const auto progress = source_->progress(pack);
        bytes += progress.bytes;
        total += progress.totalBytes;
    }
    // While the total is still 0, the 1.0 keeps a division of 0 by 0 out of the cast. With 30 of
    // 120 megabytes the line reads "25% (30/120 MB)".
    line_->setText(stage::text(static_cast<int>(bytes / std::max(total, 1.0) * 100), "% (",
                               static_cast<int>(bytes / megabyte), "/", static_cast<int>(total / megabyte), " MB)"));
    line_->centrePivot();
    line_->setPosition(progressPlace);
}

std::string PADManager::resolve(const std::string& path) const {
    // The application's folder comes first, so a file there wins over one with the same path in a
    // pack.
    std::array<std::string, packs.size() + 1> folders{stage::applicationFolder()};
    for (std::size_t i = 0; i < packs.size(); ++i)
        folders[i + 1] = source_ ? source_->folder(packs[i]) : stage::inApplicationFolder(foldersWithoutSource[i]);
    std::error_code error;
    for (const std::string& folder : folders)
        if (fs::path place = fs::path(folder) / path; fs::exists(place, error)) return place.lexically_normal();
    return "";
}

}  // namespace menu
