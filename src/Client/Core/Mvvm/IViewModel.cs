namespace Fieldmark.Client.Core.Mvvm;

/// <summary>A part of the screen that shows a model. Setting a new one shows it at once.</summary>
public interface IViewModel<in T>
{
    T Model { set; }
}
