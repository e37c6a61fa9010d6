namespace Fieldmark.Client.Navigation;

/// <summary>What keeps the back key from working.</summary>
[Flags]
public enum BackButtonDisableReason
{
    None = 0,
    ManagerScreen = 1,
    GachaScreen = 2,
    ErrorScreen = 4,
    ConnectionLost = 8,
    Advert = 16,
    HelpDesk = 32,
    PurchaseSheet = 64,
}
