namespace Fieldmark.Backend.Files;

/// <summary>Something that follows from the date, and is made anew when somebody asks for it on another day.</summary>
sealed class Daily<T>(TimeProvider time, Func<T> make)
{
    readonly Lock _making = new();
    (DateOnly Day, T Value)? _made;

    public T Value
    {
        get
        {
            var today = DateOnly.FromDateTime(time.GetUtcNow().UtcDateTime);
            lock (_making)
            {
                if (_made is not var (day, value) || day != today)
                    _made = (today, value = make());
                return value;
            }
        }
    }
}
