#pragma once

class SingleSound;

/// A sound or a piece of music that goes on for ever, though it can't always be heard.
class Hum {
public:
    /// A sound of the scene, silent at first. Without a group it has that of its file.
    explicit Hum(const char* key, const char* group = nullptr);
    /// One that's heard already.
    explicit Hum(SingleSound* sound);
    void fade(bool in);

private:
    SingleSound* const sound_;
    const double loudness_;
};
