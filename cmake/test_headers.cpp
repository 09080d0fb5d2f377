// Only its headers matter: see tests.cmake.
int main() {}
