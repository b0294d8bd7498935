/*
 * Makes the shared head rules usable as a type, changing none.
 */
namespace Lumo.Character;

public class ShapeParametersHeadFemale : ShapeParametersHead;
