namespace Orvin.Foundation.Event;

/// <summary>
/// The values of a firing; defaults unless their number and types are exactly those it was fired with.
/// </summary>
public static class EventArgsExtensions
{
    public static T GetArgs<T>(this EventArgs args) => Tuple<ValueTuple<T>>(args).Item1;

    public static (T1, T2) GetArgs<T1, T2>(this EventArgs args) => Tuple<(T1, T2)>(args);

    public static (T1, T2, T3) GetArgs<T1, T2, T3>(this EventArgs args) => Tuple<(T1, T2, T3)>(args);

    public static (T1, T2, T3, T4) GetArgs<T1, T2, T3, T4>(this EventArgs args) => Tuple<(T1, T2, T3, T4)>(args);

    static TTuple Tuple<TTuple>(EventArgs args) where TTuple : struct =>
        args is EventArgs<TTuple> typed ? typed.Args : default;
}
