using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Grpc.Core;
using Grpc.Core.Interceptors;
using Microsoft.AspNetCore.Authorization;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;
using static SQLitePCL.raw;

namespace Fieldmark.Backend.Calls;

/// <summary>
/// Stands before every call: finds out who calls, and turns whatever goes wrong into a status with an error code.
/// Methods marked with <see cref="AllowAnonymousAttribute"/> are open to everybody.
/// </summary>
sealed class CallGuard(Tokens tokens, PlayerStore players, LostTime lost, ILogger<CallGuard> log) : Interceptor
{
    public override Task<TResponse> UnaryServerHandler<TRequest, TResponse>(
        TRequest request, ServerCallContext context, UnaryServerMethod<TRequest, TResponse> next) =>
        Guard(context, () => next(request, context));

    public override Task ServerStreamingServerHandler<TRequest, TResponse>(
        TRequest request, IServerStreamWriter<TResponse> responses, ServerCallContext context,
        ServerStreamingServerMethod<TRequest, TResponse> next) =>
        Guard(context, () => Finished(next(request, responses, context)));

    public override Task DuplexStreamingServerHandler<TRequest, TResponse>(
        IAsyncStreamReader<TRequest> requests, IServerStreamWriter<TResponse> responses, ServerCallContext context,
        DuplexStreamingServerMethod<TRequest, TResponse> next) =>
        Guard(context, () => Finished(next(new Requests<TRequest>(requests), responses, context)));

    static async Task<bool> Finished(Task call)
    {
        await call;
        return true;
    }

    async Task<T> Guard<T>(ServerCallContext context, Func<Task<T>> call)
    {
        lost.Begin();
        try
        {
            if (context.GetHttpContext().GetEndpoint()?.Metadata.GetMetadata<IAllowAnonymous>() is null)
                context.SetPlayer(await players.Find(tokens.PlayerOf(context.RequestHeaders))
                    ?? throw new Refusal(ErrorCodes.AccountDeleted, StatusCode.Unauthenticated));
            return await call();
        }
        catch (Refusal refusal)
        {
            throw Failure(context, refusal.Status, refusal.Code);
        }
        catch (Exception failure) when (failure is not RpcException)
        {
            // A caller who has left hears nothing anyway.
            if (context.CancellationToken.IsCancellationRequested)
                throw new RpcException(new Status(StatusCode.Cancelled, ""));
            // Not a refusal: clients ask again, until there is room.
            var answer = Failure(context, StatusCode.Internal,
                failure is SqliteException { SqliteErrorCode: SQLITE_FULL or SQLITE_IOERR or SQLITE_READONLY or SQLITE_CANTOPEN }
                    ? ErrorCodes.NotSaved
                    : ErrorCodes.Internal);
            log.LogError(failure, "{Method} failed, instance {Instance}", context.Method, answer.Trailers[1].Value);
            throw answer;
        }
        finally
        {
            lost.End();
        }
    }

    /// <summary>When a caller hangs up, what he was saying breaks off before anybody knows why.</summary>
    sealed class Requests<T>(IAsyncStreamReader<T> requests) : IAsyncStreamReader<T>
    {
        public T Current => requests.Current;

        public async Task<bool> MoveNext(CancellationToken cancellation)
        {
            try
            {
                return await requests.MoveNext(cancellation);
            }
            catch (IOException)
            {
                throw new RpcException(new Status(StatusCode.Cancelled, ""));
            }
        }
    }

    static RpcException Failure(ServerCallContext context, StatusCode status, string code)
    {
        // The match server speaks a protocol of its own, with other names for the same two things.
        var prefix = context.Method.StartsWith("/games.corvane.stonegate.", StringComparison.Ordinal) ? "zqv-error-" : "error_";
        return new(
            new Status(status, code), new Metadata { { prefix + "code", code }, { prefix + "instance", Guid.NewGuid().ToString() } });
    }
}
