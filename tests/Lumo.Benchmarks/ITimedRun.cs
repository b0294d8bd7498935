namespace Lumo.Benchmarks;

/// <summary>A sub-command of this program. Every class that implements it is found by itself.</summary>
interface ITimedRun
{
    string Name { get; }

    string About { get; }

    /// <summary>Prints its figures; false when one of them is beyond its limit.</summary>
    bool Run(string[] arguments);
}
