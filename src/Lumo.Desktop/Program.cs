using System.Runtime.InteropServices;
using Lumo.Desktop;

if (args is ["--help" or "-h"])
{
    Console.WriteLine(CommandLine.Usage);
    return 0;
}

using var stop = new CancellationTokenSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, AskToStop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, AskToStop);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, AskToStop);
try
{
    DesktopRun.Run(CommandLine.Parse(args), stop.Token);
    return 0;
}
catch (Exception e) when (e is StartFailure or ScriptException)
{
    Console.Error.WriteLine($"lumo: {e.Message}");
    return 1;
}

// The first signal ends the run in order; a second one ends the process at once.
void AskToStop(PosixSignalContext signal)
{
    signal.Cancel = !stop.IsCancellationRequested;
    stop.Cancel();
}
