#pragma once

#include "backend/records/ErrorCode.h"
#include "backend/records/Marks.h"
#include "base/Guid.h"

#include <exception>
#include <optional>
#include <vector>

/// What the backend answers: an envelope that says whether it worked, with a record inside.

/// Marks the records that can lie in the envelope.
struct IServerResponseData {};

template<class T>
concept ServerResponseData = std::derived_from<T, IServerResponseData>;

/// The answer to a request for one record; ServerResponseList answers with several.
template<ServerResponseData T, class Content = T> struct ServerResponse {
    bool Success = false;
    ::ErrorCode ErrorCode = ErrorCode::None;
    std::optional<std::string> ErrorMessage;
    std::optional<std::string> InnerMessage;
    std::optional<Content> Data;
    std::exception_ptr Cause; // why no answer has come; it never travels
    FIELDS_OF(ServerResponse, Success, ErrorCode, ErrorMessage, InnerMessage, Data);

    ServerResponse() = default;
    explicit ServerResponse(Content data) : Success(true), Data(std::move(data)) {}
    ServerResponse(::ErrorCode errorCode, std::optional<std::string> errorMessage, std::optional<std::string> innerMessage)
        : ErrorCode(errorCode), ErrorMessage(std::move(errorMessage)), InnerMessage(std::move(innerMessage))
    {}
};
template<ServerResponseData T> using ServerResponseList = ServerResponse<T, std::vector<T>>;

/// The data of an answer that has nothing to say but success or failure.
struct ResponseViewModel : IServerResponseData {
    FIELDS_OF(ResponseViewModel);
};

struct BoolResponseViewModel : IServerResponseData {
    bool Result = false;
    FIELDS_OF(BoolResponseViewModel, Result);
};

struct GuidResponseViewModel : IServerResponseData {
    Guid Id;
    FIELDS_OF(GuidResponseViewModel, Id);
};
