namespace Harbour.Game;

/// <summary>Captions and questions that callers still give in Chinese get the player's language.</summary>
public static partial class FerrowUtil
{
    private const int Confirm = 88888;
    private const int Cancel = 88889;
    private const int Need = 88890;
    private const int NoNeed = 88891;
    private const int NoDiamonds = 101808;
    private const int NoGold = 101809;

    /// <summary>
    /// A caption in Chinese says the same on every such button of other languages; one that is translated stands as it is.
    /// </summary>
    public static string ToLocalizationConfrim(string caption) =>
        caption is "" or "确认" or "确定" || (!DataDefine.IsChinese && IsChinese(caption)) ? TI18N.GetLang(Confirm) : caption;

    public static string ToLocalizationCancel(string caption) => caption is "" or "取消" ? TI18N.GetLang(Cancel) : caption;

    public static string ToLocalizationNeed(string caption) => caption == "需要" ? TI18N.GetLang(Need) : caption;

    public static string ToLocalizationNoNedd(string caption) => caption == "不需要" ? TI18N.GetLang(NoNeed) : caption;

    public static string ToLocalizationRecharge(string text) =>
        text == "您的[ffbc17]钻石不足[-]，是否需要前往充值？" ? TI18N.GetLang(NoDiamonds) : text;

    public static string ToLocalizationRechargeGold(string text) =>
        text == "您的[ffbc17]金币不足[-]，是否需要去兑换一些金币呢？" ? TI18N.GetLang(NoGold) : text;

    private static bool IsChinese(string text) => text.Any(static letter => letter is >= '\u4E00' and <= '\u9FFF');
}
