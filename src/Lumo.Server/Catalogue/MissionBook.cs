using Lumo.Server.People;

namespace Lumo.Server.Catalogue;

/// <summary>What there is to earn: a present a day, daily missions, and those for inviting people.</summary>
internal sealed record MissionBook(MissionBook.Presents Calendar, MissionBook.List Daily, MissionBook.List Invite)
{
    const string File = "missions.json";

    public static MissionBook Read(CatalogueFiles files, Wardrobe wardrobe)
    {
        var book = files.Json<MissionBook>(File);
        foreach (var day in book.Calendar.Days)
        {
            if (day.Item != null) wardrobe.Line(day.Item, File);
            else if (day.Coin + day.Diamond == 0) throw CatalogueFiles.Broken(File, $"day {day.Day} brings nothing");
        }

        return book;
    }

    internal sealed record Presents(Present[] Days);

    /// <param name="Item">A line of the wardrobe.</param>
    /// <param name="Owned">The coins for somebody who has it already.</param>
    internal sealed record Present(int Day, int Coin = 0, int Diamond = 0, string? Item = null, int Owned = 0);

    internal sealed record List(Mission[] Missions);

    /// <param name="Id">For ever the same: clients keep the list.</param>
    /// <param name="Event">Must be done so many <paramref name="Times"/>.</param>
    internal sealed record Mission(int Id, Deed Event, int Times, Bilingual Text, int Coin = 0, int Diamond = 0);
}
