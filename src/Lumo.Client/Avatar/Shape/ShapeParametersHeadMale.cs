/*
 * Adds no rule or table to those of the shared head.
 */
namespace Lumo.Character;

public class ShapeParametersHeadMale : ShapeParametersHead;
