#include "tools/gallery/Gallery.h"

#include "stage/draw/Pixels.h"

#include <cstdio>

/// Whether two pictures look the same: one 255th in a channel is nothing that anybody could see.
int ComparePictures(const Arguments& arguments)
{
    if (arguments.size() != 2) {
        std::fputs("gallery compare A.png B.png\n", stderr);
        return 1;
    }
    const Pixels a = Pixels::Read(arguments[0]), b = Pixels::Read(arguments[1]);
    if (a.width != b.width || a.height != b.height) {
        std::printf("%d x %d and %d x %d pixels\n", a.width, a.height, b.width, b.height);
        return 1;
    }
    int count = 0, most = 0;
    for (int y = 0; y < a.height; ++y)
        for (int x = 0; x < a.width; ++x) {
            int difference = 0;
            for (int shift = 0; shift < 32; shift += 8)
                difference = std::max(difference, std::abs(int(a.At(x, y) >> shift & 255) - int(b.At(x, y) >> shift & 255)));
            if (difference > 1 && count++ == 0) std::printf("They differ first at %d, %d\n", x, y);
            most = std::max(most, difference);
        }
    std::printf("%d of %d pixels differ by more than 1 in 255, at most by %d\n", count, a.width * a.height, most);
    return count > 0;
}
