namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>What comes with printed cards.</summary>
public enum CardPrintingAccessoryType
{
    MagneticCase = 0,
    FieldmarkBox = 1,
    PennySleeve = 2,
    TopLoader = 3,
    SliderBox = 4,
}
