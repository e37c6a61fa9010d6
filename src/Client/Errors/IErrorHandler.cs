namespace Fieldmark.Client.Errors;

/// <summary>Shows errors. Bound once for each <see cref="ErrorHandlerType"/>.</summary>
public interface IErrorHandler
{
    /// <summary>Answers whether the error is shown or taken over; otherwise it is dropped.</summary>
    bool ShowException(ErrorDisplay errorDisplay);
}
