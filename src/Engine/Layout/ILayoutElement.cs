namespace Fieldmark.Engine.Layout;

/// <summary>A component that knows how large its object would like to be.</summary>
public interface ILayoutElement
{
    LayoutSize Measure(Axis axis);
}

/// <summary>A component that sets sizes or places during the layout pass: first all widths from the top down, then all heights.</summary>
public interface ILayoutController
{
    void Arrange(Axis axis);
}

/// <summary>A controller that arranges the children of its object.</summary>
public interface ILayoutGroup : ILayoutController;
