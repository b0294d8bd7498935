using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>The backend's records that have no assets of their own go into its catalogue as they are written.</summary>
sealed class DataStep : IContentStep
{
    public void Plan(ContentPlan plan) => plan.CopyFolder("data", "data");
}
