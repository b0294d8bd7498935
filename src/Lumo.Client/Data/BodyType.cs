namespace Lumo.App.Config;

public enum BodyType { HumanFemale = 1, HumanMale = 2 }
