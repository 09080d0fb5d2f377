#pragma once
// The titles of the arena.

class AreanTitleModelManager {};
