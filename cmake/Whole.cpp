// A program that does nothing and returns 0.
int main() {}
