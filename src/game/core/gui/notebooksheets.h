#pragma once

#include "game/core/gui/helpnotebook.h"

/// A notebook of two sheets. The second lies under the first, or beside it from the start.
class NotebookSheets : public HelpNotebook {
public:
    struct Sheet {
        std::string page;
        std::vector<EraseAreaInfo> pictures;
    };
    enum class Second { under, beside };
    NotebookSheets(const Sheet& first, const Sheet& second, Second at = Second::under);

    /// Draws it out from under the first one; both then lie side by side.
    void showSecondSheet();

private:
    stage::Container* secondSheet_;
};
