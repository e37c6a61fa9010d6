using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>The backend that this client talks to, and the way there.</summary>
public sealed record ApiSettings(ChannelBase Channel, Cluster Cluster);
