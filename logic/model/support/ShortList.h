#pragma once

#include "base/Description.h"

#include <boost/container/small_vector.hpp>

/// A list with its first places inside the record, so that the usual case needs no memory of its own.
template<class T, size_t PLACES> using ShortList = boost::container::small_vector<T, PLACES>;

template<class T, size_t PLACES> struct Describer<ShortList<T, PLACES>> : ListDescriber<ShortList<T, PLACES>> {};
