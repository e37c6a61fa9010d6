namespace Fieldmark.Client.Core.Mvvm;

/// <summary>A part of the screen that can also move to its next model.</summary>
public interface IAnimatedViewModel<in T> : IViewModel<T>
{
    /// <summary>Ends when the view has arrived at the new model.</summary>
    Task TransitionToModel(T newModel);
}
