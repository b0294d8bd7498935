using Orvin.Framework.Config;

namespace Orvin.Framework.Localization;

/// <summary>
/// The texts of one language by key. Its file is what <see cref="ConfigHelper.ConfigToString{T}"/> writes.
/// </summary>
public class LocaleConfig : IConfig
{
    [FileIO(IOType.ExportAndImport, IOFileType.Excel, "", "Locale", "*_translated", "../Configs/", false, true)]
    [FieldNameMap("Value", "Text")]
    public SortedDictionary<string, string> TextDictionary = new(StringComparer.Ordinal);
}
