namespace Fieldmark.Bench;

/// <summary>How loud a recording is to the ear, as broadcasters measure it: K-weighted, in LUFS.</summary>
sealed class Loudness(int rate)
{
    /// <summary>A moment lasts 0.4 s, and a new one begins every tenth of a second.</summary>
    const int StepsOfMoment = 4;

    readonly Filter[] _shelf = [Shelf(rate), Shelf(rate)], _low = [LowCut(rate), LowCut(rate)];
    readonly List<double> _steps = [];
    double _sum;
    int _frames;

    public double Peak { get; private set; }

    public double Seconds => _steps.Count / 10.0;

    public void Add(ReadOnlySpan<float> stereo)
    {
        for (var i = 0; i < stereo.Length; i++)
        {
            Peak = Math.Max(Peak, Math.Abs(stereo[i]));
            var heard = _low[i % 2].Next(_shelf[i % 2].Next(stereo[i]));
            _sum += heard * heard;
            if (i % 2 == 0 || ++_frames < rate / 10)
                continue;
            _steps.Add(_sum / _frames);
            (_sum, _frames) = (0, 0);
        }
    }

    /// <summary>The loudest moment that begins within these seconds.</summary>
    public double Loudest(double from, double until) => Enumerable.Range(0, Math.Max(0, _steps.Count - StepsOfMoment + 1))
        .Where(step => step / 10.0 >= from && step / 10.0 < until).Select(Moment).DefaultIfEmpty(double.NegativeInfinity).Max();

    /// <summary>Of the whole, leaving out silence and what is much softer than the rest.</summary>
    public double Whole()
    {
        var moments = Enumerable.Range(0, _steps.Count - StepsOfMoment + 1).Where(step => Moment(step) > -70).ToList();
        var gate = Average(moments) - 10;
        return Average(moments.Where(step => Moment(step) > gate));

        double Average(IEnumerable<int> chosen) => Decibels(chosen.Average(Power));
    }

    double Moment(int step) => Decibels(Power(step));

    double Power(int step)
    {
        var sum = 0.0;
        for (var i = 0; i < StepsOfMoment; i++)
            sum += _steps[step + i];
        return sum / StepsOfMoment;
    }

    static double Decibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    /// <summary>The head lifts what is high by 4 dB.</summary>
    static Filter Shelf(int rate)
    {
        const double q = 0.7071752369554196;
        var k = Math.Tan(Math.PI * 1681.974450955533 / rate);
        var high = Math.Pow(10, 3.999843853973347 / 20);
        var band = Math.Pow(high, 0.4996667741545416);
        var a0 = 1 + k / q + k * k;
        return new Filter(
            (high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
    }

    /// <summary>The ear hears little of what is very low.</summary>
    static Filter LowCut(int rate)
    {
        const double q = 0.5003270373238773;
        var k = Math.Tan(Math.PI * 38.13547087602444 / rate);
        var a0 = 1 + k / q + k * k;
        return new Filter(1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
    }

    sealed class Filter(double b0, double b1, double b2, double a1, double a2)
    {
        double _x1, _x2, _y1, _y2;

        public double Next(double x)
        {
            var y = b0 * x + b1 * _x1 + b2 * _x2 - a1 * _y1 - a2 * _y2;
            (_x2, _x1, _y2, _y1) = (_x1, x, _y1, y);
            return y;
        }
    }
}
