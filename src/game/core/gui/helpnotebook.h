#pragma once

#include "game/core/gui/closeup.h"
#include "game/core/gui/erasearea.h"
#include "game/core/gui/magnifier.h"
#include "game/core/gui/panelbutton.h"
#include "stage/clip.h"

#include <string>
#include <vector>

/// Where a hidden picture lies on the page, seen from its middle. Sizes are those of the sensitive rectangle.
struct EraseAreaInfo {
    double x, y;
    std::string img;                    ///< in "texture_atlas_notebook"
    double width = -1, height = -1;     ///< -1: the picture's
    stage::Container* layer = nullptr;  ///< null: the page
};

class HelpNotebookButton : public PanelButton {
public:
    HelpNotebookButton() : PanelButton("help_notebook_icon") {}
};

/// The book of hints, which lies over the darkened scene. What is hidden on its page and in the scene shows under the
/// magnifier. A book of more than one page is a class of its own, which fills them.
class HelpNotebook : public CloseUp {
public:
    HelpNotebook(const std::string& page, const std::vector<EraseAreaInfo>& pictures);

    // Its bus tells also "show_start", "show_complete", "hide_start" and "hide_complete".

    Magnifier* magnifier = nullptr;
    stage::Container* layerButton;  ///< in the panel, around the button

    void showHelpButton() { button_->show(); }
    void hideHelpButton() { button_->hide(); }

    // A hidden picture is seen once it's given to the magnifier. A null layer means the page.
    EraseArea* createEraseArea(double x, double y, stage::Container* layer, stage::Image* img, double width = -1,
                               double height = -1);
    /// The clip's pivot stays as it is.
    EraseArea* createEraseAreaMC(double x, double y, stage::Container* layer, stage::Clip* clip, double width = -1,
                                 double height = -1);
    std::vector<EraseArea*> createEraseAreas(const std::vector<EraseAreaInfo>& infos);

protected:
    HelpNotebook();

    /// The page, its hidden pictures and, above all, the magnifier.
    void fillPage(const std::string& page, const std::vector<EraseAreaInfo>& pictures);

    stage::Container* layerPage;

private:
    EraseArea* addArea(double x, double y, stage::Container* layer, stage::DisplayObject* object, double width,
                       double height);

    HelpNotebookButton* button_;
};
