namespace Lumo.Desktop;

/// <summary>
/// The script line <c>meet NAME</c>: waits until the script of a second program on the same data has come to the same line.
/// </summary>
static class MeetingVerb
{
    const int Programs = 2;

    public static void AddTo(ScriptDriver driver, string data, int program)
    {
        var folder = Path.Combine(data, "meetings");
        if (program == 1 && Directory.Exists(folder)) Directory.Delete(folder, recursive: true);

        driver.AddVerb("meet", async line =>
        {
            var name = line.Word("where to meet");
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Combine(folder, $"{name}.{program}"), "");
            await driver.Until(() => Directory.GetFiles(folder, $"{name}.*").Length < Programs
                ? $"the other program does not come to \"{name}\""
                : null);
        });
    }
}
