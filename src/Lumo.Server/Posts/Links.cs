namespace Lumo.Server.Posts;

/// <summary>The two kinds of link in the text of a post, in the only form that the client opens.</summary>
internal static class Links
{
    const string Colour = "#FF4B31";

    public static string ToPerson(long id, string name, string blank = "") =>
        $"<link=\"userId={id}\"><color={Colour}>@{name}{blank}</color></link>";

    public static string ToTopic(string topic, string blank = "") =>
        $"<link=\"topic={topic}\"><color={Colour}>#{topic}{blank}</color></link>";
}
