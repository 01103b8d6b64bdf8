/*
 * Counts windows up from 1, so a reopened one gets a new number.
 */
#include "stage/card.h"

namespace stage {

static int openWindow = 0;

int card::window() {
    return openWindow;
}

void card::windowOpened() {
    static int last = 0;
    openWindow = ++last;
}

void card::windowClosed() {
    openWindow = 0;
}

}  // namespace stage
