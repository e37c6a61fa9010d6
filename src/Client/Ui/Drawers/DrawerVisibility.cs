namespace Fieldmark.Client.Ui.Drawers;

/// <summary>How far a drawer is pulled out.</summary>
public enum DrawerVisibility
{
    Hidden = 0,
    Visible = 1,
    Expanded = 2,
}
