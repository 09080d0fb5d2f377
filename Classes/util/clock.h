#pragma once

// For measuring short times: it wraps every few weeks.
int millisecondNow();
