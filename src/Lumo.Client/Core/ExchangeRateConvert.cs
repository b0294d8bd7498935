using System.Globalization;

namespace Lumo;

/// <summary>Shortens large numbers with the units of the current language: 12345 reads "12.35K" or "1.23万".</summary>
public class ExchangeRateConvert : DataAsset
{
    public List<ConvertConfig> convertConfig = [];

    public enum ConvertType { Default, Currency }

    /// <summary>A language without units uses the English ones; without those the number stays plain.</summary>
    public string GetConfig(ConvertType type, float value)
    {
        foreach (var config in convertConfig)
        {
            if (config.convertType != type) continue;
            var data = config.Find(Locale.Language) ?? config.Find(LanguageCode.English);
            if (data == null) continue;
            MaxSort(data.baseConvertDatas);
            return Match(data.baseConvertDatas, value);
        }
        return Plain(value);
    }

    /// <summary>Largest threshold first; equal ones keep their order.</summary>
    public static void MaxSort(List<BaseConvertData> list)
    {
        for (var i = 1; i < list.Count; i++)
        {
            for (var j = i; j > 0 && list[j - 1].minUnit < list[j].minUnit; j--)
            {
                (list[j - 1], list[j]) = (list[j], list[j - 1]);
            }
        }
    }

    /// <summary>With the first unit of a sorted list that the value reaches, to two decimals at most.</summary>
    public static string Match(List<BaseConvertData> list, float value)
    {
        foreach (var data in list)
        {
            if (data.minUnit <= value) return InUnits(value, data);
        }
        return Plain(value);
    }

    static string InUnits(float value, BaseConvertData data) =>
        Math.Round((double)(value / data.rate), 2).ToString(CultureInfo.InvariantCulture) + data.unit;

    static string Plain(float value) => value.ToString(CultureInfo.InvariantCulture);

    public class ConvertConfig
    {
        public ConvertType convertType;
        public List<ConvertData> convertDatas = [];

        internal ConvertData? Find(LanguageCode language)
        {
            foreach (var data in convertDatas)
            {
                if (data.systemLanguage == language) return data;
            }
            return null;
        }
    }

    public class ConvertData
    {
        public LanguageCode systemLanguage;
        public List<BaseConvertData> baseConvertDatas = [];
    }

    public class BaseConvertData
    {
        public string unit = "";

        /// <summary>The divisor.</summary>
        public float rate;

        /// <summary>The smallest value shown with this unit.</summary>
        public float minUnit;
    }
}
