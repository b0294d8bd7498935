/*
 * Binds the body rules to the "_male_json" tables, with turnsBreast off.
 */
namespace Lumo.Character;

public class ShapeParametersBodyMale() : ShapeParametersBody("_male_json", turnsBreast: false);
