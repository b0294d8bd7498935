using Lumo.Content.Building;
using Lumo.Content.Steps.Worlds;

namespace Lumo.Tools.Tests;

/// <summary>The hub's own layout after a change of one line, against the model that was made before.</summary>
public sealed class MapTests : IDisposable
{
    const string Layout = "maps/map_plaza.txt";

    static readonly string Source = Path.Combine(Repository.Root, "content");

    readonly TempFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Theory]
    [InlineData("bench_left -12.4 9.2 110", "bench_left 1.6 9.2 110", "moved")]
    [InlineData("bench_left -12.4 9.2 110", "bench_left -12.4 9.2 90", "turned")]
    [InlineData("id=110 piece=bench seats=n40z,n40z", "id=110 piece=bench seats=n40z", "seats")]
    [InlineData("to=25.6:30.4:.8", "to=25.6:20.4:.8", "turned")]
    [InlineData("Normal bench_left", "Normal bench_new", "not in the model")]
    [InlineData("Normal bench_left", "Nrmal bench_left", "no kind of thing 'Nrmal'")]
    [InlineData("id=110 piece=bench seats=n40z,n40z", "id=110 piece=bench seats=n40z,n41z", "no way to sit 'n41z'")]
    [InlineData("Normal bench_left -12.4 9.2 110 id=110", "Normal bench_left -12.4 9.2 110 id=109", "has this id")]
    [InlineData("icecart 31.6 -28.2", "icecart 131.6 -28.2", "no ground")]
    public void A_thing_that_no_longer_fits_the_model_is_named_with_its_line(string before, string after, string reason)
    {
        var text = File.ReadAllText(Path.Combine(Source, Layout));
        var line = text[..text.IndexOf(before)].Count(letter => letter == '\n') + 1;

        var fault = Assert.Single(Build(text.Replace(before, after)).Faults);
        Assert.Equal((_folder[$"in/{Layout}"], line), (fault.File, fault.Line));
        Assert.Contains(reason, fault.Reason);
    }

    [Fact]
    public void What_a_thing_does_and_what_has_a_model_of_its_own_are_changed_without_the_model()
    {
        var text = File.ReadAllText(Path.Combine(Source, Layout)).Replace("min=2 open=20", "min=1 open=5")
            + "Normal cart_quay -15 22 0 id=999 dynamic=el_icecart adapt=true\n";
        Assert.Empty(Build(text).Faults);

        var records = File.ReadAllText(_folder["out/data/maps.json"]);
        Assert.Contains("\"open\":5", records);
        Assert.Contains("\"key\":\"cart_quay\",\"asset\":\"el_icecart\",\"place\":[-15,-4.2,22]", records);
    }

    BuildResult Build(string layout)
    {
        _folder.Write($"in/{Layout}", layout);
        Directory.CreateDirectory(_folder["in/assets/maps"]);
        Directory.CreateSymbolicLink(_folder["in/assets/motions"], Path.Combine(Source, "assets/motions"));
        foreach (var model in (string[])["map_plaza", "el_icecart", "el_telescope"])
        {
            File.Copy(Path.Combine(Source, $"assets/maps/{model}.glb"), _folder[$"in/assets/maps/{model}.glb"]);
        }

        return new ContentBuild(_folder["in"], _folder["out"], [new MapStep()]).Build();
    }
}
