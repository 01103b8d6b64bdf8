#pragma once

namespace stage::card {

/// Numbers the window whose graphics card is in use; 0 while there's none. What was made on the card for one window is
/// gone with it.
int window();
void windowOpened();
void windowClosed();

}  // namespace stage::card
