#pragma once
// What the servers compare with their own.

inline constexpr int clientMainVersion = 2, clientSubVersion = 2, clientDevVersion = 0;
