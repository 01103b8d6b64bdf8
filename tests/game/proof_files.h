#pragma once

/// Makes the files of the proving level in the application's folder: plain shapes, silence, and everything packed as in
/// the real game.
void makeProofFiles();
