#pragma once

#include "connect/signals.h"
#include "stage/clip.h"

#include <vector>

class AudioListener;
class EraseArea;
class SingleSound;

/// The lens that the player drags over hidden pictures. Moving it costs power, which comes back with time.
class Magnifier : public stage::Container {
public:
    Magnifier(stage::Container* layer, double x, double y, const std::vector<EraseArea*>& areas = {});

    static constexpr double maxPower = 50;
    /// State "state": "waiting_work", "work" or "ending_work".
    SignalsManager signals;
    /// "notebook_magnifier": where the lens is, while it works.
    AudioListener* const audioListener;

    void addEraseArea(EraseArea* area);
    void addEraseAreas(const std::vector<EraseArea*>& areas);

    /// Whether it can be taken and shows anything.
    void setEnable(bool enable);
    bool enable() const { return isEnable_; }
    double power() const { return power_; }
    void setPower(double power);

    void startWork();
    void endWork();

private:
    stage::Image* addPart(const char* image, stage::Point at);
    stage::Clip* addClip(const char* key, stage::Point at);
    void makeHandle(stage::Image* part);
    void update();
    /// Who only taps it sees how it's used.
    void teach();
    void fadeWork(double strength);
    bool working() const { return signals.getState("state") == "work"; }

    stage::Clip* mcBar_;
    stage::Clip* mcActivate_;
    stage::Clip* mcDrag_;
    stage::Image* lampRed_;
    stage::Image* lampGreen_;
    SingleSound* soundWork_;
    std::vector<EraseArea*> eraseAreas_;
    stage::Point touchShift_;
    stage::Point takenAt_;
    stage::Point lastPosition_;
    bool isEnable_ = false;
    bool isGreen_ = false;
    double power_ = 0;
    const double usePerTick_, chargePerTick_;
};
