/*
 * Numbers the currencies by position, NONE 0 to GACHACOIN 4; inserting a name earlier shifts those
 * after it.
 */
namespace Lumo;

public enum CurrencyType { NONE, COIN, DIAMOND, SPARKLE, GACHACOIN }
