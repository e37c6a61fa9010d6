using System.Globalization;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>What a badge says; nothing for no badge.</summary>
public sealed record CtaModel(string? Text = null)
{
    public CtaModel(bool show) : this(show ? "!" : null) { }

    public CtaModel(int value) : this(value < 100 ? value.ToString(CultureInfo.InvariantCulture) : "99+") { }
}
