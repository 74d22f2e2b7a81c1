// By this the trainer can tell the user that the display's options could not be saved.
#pragma once

bool TakeSetupFailure(); // true when a save has failed since the last call
