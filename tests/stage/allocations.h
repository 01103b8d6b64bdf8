#pragma once

/// How often this program has taken memory.
int allocations();
