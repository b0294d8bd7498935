namespace Lumo.Content.Building;

/// <summary>
/// One kind of content. Every class of this tool that implements it is found and run, in the order of the class names.
/// A step only says what there should be; the build works out what has to be written.
/// </summary>
interface IContentStep
{
    /// <summary>May throw a <see cref="ContentFault"/>; <see cref="ContentPlan.Try"/> goes on after one.</summary>
    void Plan(ContentPlan plan);
}
