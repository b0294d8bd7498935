/*
 * Binds the body rules to the "_json" tables, with turnsBreast set.
 */
namespace Lumo.Character;

public class ShapeParametersBodyFemale() : ShapeParametersBody("_json", turnsBreast: true);
