namespace Lumo.Server.Money;

internal enum Currency { Coin = 1, Diamond, Leaf, GachaCoin }
