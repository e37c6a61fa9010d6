using System.Runtime.CompilerServices;
using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>
/// The door through which calls to the backend go. Every subscription is a call of its own, made once all it needs is there.
/// </summary>
public interface IRequestProvider
{
    /// <param name="mayBeSilent">Whether the backend has nothing to say at first; otherwise a missing first message shows a broken
    /// line.</param>
    IObservable<TResult> ServerStreamingRequest<TResult>(
        Func<CallOptions, AsyncServerStreamingCall<TResult>> call, RequestType requestType, bool mayBeSilent = false,
        [CallerMemberName] string name = "");

    IObservable<TResult> UnaryRequest<TResult>(
        Func<CallOptions, AsyncUnaryCall<TResult>> call, RequestType requestType, [CallerMemberName] string name = "");
}
