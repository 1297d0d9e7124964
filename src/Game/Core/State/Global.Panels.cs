using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How much the device can show.</summary>
public enum MobileLevel { Low, Common, High }

// What panels leave for each other.
[PerAccount]
public static partial class Global
{
    [OutlivesAccount] public static MobileLevel mobileLevel;

    /// <summary>Seconds online that aren't in today's saved time yet.</summary>
    public static long onlineTimer;

    /// <summary>Seconds between two saves of today's time online.</summary>
    public static float onlineRecordRefreshTime = 30;

    public static Action? _LianxuDengluStartGuide;
    public static bool isSublineGuide = true;

    // The bag.
    public static int seletIndex;
    public static int seletTagIndex;
    public static bool isEnterBagSys;
    public static bool isSaleSingleGood;
    public static bool isExternalChangeGoods;

    public static long selectMailId;
    public static bool isFirstInitMailData = true;
    public static int selectTitleIndex = -1;
    public static int selectTitleTypeIndex;

    /// <summary>The pet or mount that the pet panel shows when the mall opens it.</summary>
    public static bool isChangePet;
    public static int petId;
    public static int mountId;

    public static bool isShowFirstRecharge;
    public static bool isShowSov;
    public static bool isShowTip = true;

    /// <summary>Sums above this are shown in tens of thousands.</summary>
    public static long moneyCount = 9999999;
    public static Colour carnivalChangeLabelColor = new(0.42352942f, 0.19607843f, 0.15294118f);
    public static Colour carnivalChangeLabelNomalColor = new(0.9372549f, 0.654902f, 0.61960787f);

    /// <summary>Effects of heroes that appear, kept to be shown again.</summary>
    public static OrderedDictionary<string, SceneObject> effectDic = [];

    /// <summary>Where the game saves; empty when it saves nothing.</summary>
    public static string pathDir => Host.Current?.Options.Home is { } home ? home + "/" : "";

    public static void AddAppearedEffect(string name, SceneObject effect) => effectDic.TryAdd(name, effect);

    public static SceneObject? GetAppearedEffect(string name)
    {
        if (!effectDic.TryGetValue(name, out var effect))
            return null;
        if (effect == null)
            effectDic.Remove(name);
        return effect.Alive();
    }

    public static void DestroyAppearedEffect()
    {
        foreach (var effect in effectDic.Values.Where(static e => e != null))
            effect.Destroy();
        effectDic.Clear();
    }
}
