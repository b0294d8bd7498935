namespace Lumo.App.Panel;

/// <summary>The values of a profile's gender.</summary>
static class Gender
{
    public const int NotChosen = -1, Female = 0, Male = 1;
}
