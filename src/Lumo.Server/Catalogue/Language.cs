namespace Lumo.Server.Catalogue;

internal enum Language { Chinese, English }
