/*
 * Adds a speech or thought bubble to a scene, with its signs. A holder joint follows another joint
 * or stays at a fixed spot; the dots, the bubble and the signs hang from it, each with its own
 * times for opening and closing. The holder must be added first, since the others name it as their
 * parent.
 */
#include "workshop/puppet.h"

#include <algorithm>

namespace workshop {

void addBubble(Scene& scene, const Json& thing, double depth) {
    const Json& signs = thing["bubble"];
    const int count = static_cast<int>(signs.size()), frames = scene.frames;
    const int from = thing.at("show").at(0), to = thing["show"].at(1);
    const int each = thing.value("each", 0);  // frames for each sign, one after the other; 0 shows all at once
    // Three signs of 46 shown at once make 3 * 54 + 34 = 196 wide and 86 high; one after the other
    // they need room for one, 88.
    const double size = thing.value("size", 46.0), width = (each ? 1 : count) * (size + 8) + 34, height = size + 40;
    const bool thinks = thing.value("kind", "think") == "think";
    const Point shift = pointOf(thing.value("shift", Json{34, -158}));
    int by = -1;
    if (thing.contains("by")) by = scene.joint(thing["by"]);
    const Point spot = thing.contains("at") ? pointOf(thing["at"]) : Point{};
    // Stays at 1 until six frames before the end, then falls to 0.
    const auto closing = [](int frame, int end) { return eased(Way::out, std::clamp((end - frame) / 6.0, 0.0, 1.0)); };
    const auto pop = [&](int start, int end) {
        Track track;
        track.change(frames, [&](double, int frame) {
            if (frame < start || frame >= end) return 0.0;
            // Opening takes eight frames. The smaller of the two values counts, so a short showing
            // can begin to close before it is fully open.
            return std::min(eased(Way::back, std::min(1.0, (frame - start + 1) / 8.0)), closing(frame, end));
        });
        return track;
    };
    const auto add = [&](const DrawingPtr& drawing, int parent, double x, double y, int start, int end, double layer,
                         double beside = 0) {
        Scene::Joint joint;
        joint.parent = parent;
        joint.x = x, joint.y = y;
        // As the bubble shrinks, `beside` is taken off step by step, until the sign ends at the
        // bubble's middle.
        if (beside != 0)  // it stays within the bubble that closes
            joint.x.change(frames, [&](double, int frame) { return x - beside * (1 - closing(frame, end)); });
        joint.scaleX = joint.scaleY = pop(start, end);
        Scene::Image image;
        image.drawings = {drawing};
        image.pivot = {drawing->width / 2, drawing->height / 2};
        image.picture.change(frames, [&](double, int frame) { return frame >= start && frame < end ? 0 : -1; });
        image.depth = depth + layer;
        image.joint = scene.add(std::move(joint));
        scene.add(std::move(image));
        return image.joint;
    };
    Scene::Joint holder;
    holder.x.change(frames, [&](double, int frame) {
        // The frame is held between `from` and `to`, so the joint's movement before and after the
        // showing doesn't count.
        return (by < 0 ? spot.x : scene.place(by, std::clamp(frame, from, to)).tx) + shift.x;
    });
    holder.y.change(frames, [&](double, int frame) {
        return (by < 0 ? spot.y : scene.place(by, std::clamp(frame, from, to)).ty) + shift.y;
    });
    const int base = scene.add(std::move(holder));
    const double side = shift.x < 0 ? -1 : 1;
    // The small dot comes first and the larger one four frames later; they end two frames and one
    // frame before the bubble.
    if (thinks)
        for (const int dot : {0, 1})
            add(scene.folder.drawing(
                    {{"kit", "bubble"}, {"kind", "dot"}, {"width", dot ? 17 : 11}, {"height", dot ? 15 : 10}}),
                base, dot ? side * 10 : 0, dot ? -13 : 0, from + dot * 4, to - 2 + dot, 0);
    const int start = from + (thinks ? 8 : 0);
    // Negative y is up: the lower edge lies 24 above the holder with dots, else 6. The near side
    // reaches 4 past the holder.
    const double middleX = side * (width / 2 - 4), middleY = -(thinks ? 24 : 6) - height / 2;
    add(scene.folder.drawing({{"kit", "bubble"},
                              {"kind", thinks ? "think" : "say"},
                              {"width", width},
                              {"height", height},
                              {"mirror", side < 0}}),
        base, middleX, middleY, start, to, 1);
    for (int i = 0; i < count; ++i) {
        const Json& sign = signs[static_cast<size_t>(i)];
        Json drawing = sign.is_string() ? Json{{"kit", "sign"}, {"show", sign}, {"width", size}, {"height", size}}
                                        : Json{{"draw", sign}, {"fit", {size, size}}};
        // Centres the row: three signs of 46 stand at -54, 0 and 54.
        const double x = each ? 0 : (i - (count - 1) / 2.0) * (size + 8);
        // With `each` 30 and a start at 10, the signs show from 10 to 40, from 40 to 70 and so on,
        // the last until `to`. With 0 they open five frames apart and close together.
        const int first = start + (each ? i * each : 4 + i * 5), end = each && i + 1 < count ? first + each : to;
        add(scene.folder.drawing(drawing), base, middleX + x, middleY, first, end, 2 + i, x);
    }
}

}  // namespace workshop
