namespace Fieldmark.Client.Navigation;

/// <summary>An entry of the history. The parameters are the very object that was pushed.</summary>
public readonly record struct HistoryState(Uri URL, Parameters? Parameters);
