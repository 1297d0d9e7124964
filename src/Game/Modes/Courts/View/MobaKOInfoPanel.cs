/*
 * Plays kill news from the queue KoInfosToPlay, one piece at a time, each for three seconds.
 * OnFrame takes the first entry and hands it to ShowOneInfo, which sets up the sprites and resets
 * the clock; from then on age decides the opacity, where the heads are and when the stroke starts.
 * The stroke then runs on its own repeating call beside OnFrame. While Headlines is not free the
 * panel is transparent and the queue waits.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a piece of news in the kill feed is about: a hero beaten, several at a stroke, the first, the end of a run, the last of a
/// side, a tower, seven in a row.
/// </summary>
public enum MobaKOInfoType { serialKill, multiKill, firstKill, endKill, allKill, towerKill, chaoshenKill }

/// <summary>A piece of news in the kill feed.</summary>
public sealed class MobaKOInfo
{
    public MobaKOInfoType type;
    public CharacterData? decedent, killer;

    /// <summary>Who helped.</summary>
    public List<CharacterData> aids = [];
    public string killDesc = "", killSpName = "";

    /// <summary>How many heroes the killer had beaten in a row by then.</summary>
    public int SerialKillCount;
    public bool ShowAid = true;
}

/// <summary>Announces who beat whom, one piece of news after the other.</summary>
public sealed class MobaKOInfoPanel : Component
{
    private const float FadeIn = 0.7f, Stays = 1.5f, FadeAway = 0.8f;
    private const float HeadsFrom = 240, HeadsTo = 140, HeadOfTower = 180, HeadsWait = 0.1f, HeadsMove = 0.4f;
    private const float StrokeStep = 0.02f, StrokeGrows = 1.2f, StrokeEnds = 3;
    private const float StrokePart = 0.125f;
    private const int Run = 3;
    /// <summary>
    /// Compared with groupIndex. A missing killer or decedent gives null, which is not equal to 0,
    /// so it gets the same sprites as the other side.
    /// </summary>
    private const uint Red = 0;

    public Sprite SpKillerBg = null!, SpKillerHead = null!, SpKillerBorder = null!, SpDeadBorder = null!, SpDeadHead = null!,
        SpKillEffect = null!;
    public Sprite[] SpAidHeads = [];
    public Label LaKill = null!;
    public Sprite SpKillText = null!;
    public SceneObject WdAid = null!;
    public SceneObject? FirstBloodEffect, KillEffect;

    /// <summary>Waits to be told.</summary>
    [NotContent] public List<MobaKOInfo> KoInfosToPlay = [];

    private float splashScale = 1;

    /// <summary>Something is being told; for how many seconds already.</summary>
    private bool playing;
    private float age;
    private bool isSplashed;
    private MobaKOInfo? shown;

    /// <summary>
    /// Replaces whatever is on show and starts again at age 0. OnFrame calls it with pieces from
    /// the queue; a direct call goes ahead of the queue, and the piece it replaces is not put back.
    /// </summary>
    public void ShowOneInfo(MobaKOInfo? info)
    {
        if (info is null)
        {
            GameDebug.LogError("MobaKOInfo数据为空！！！", DebugLevel.None);
            return;
        }

        (playing, age, isSplashed, shown) = (true, 0, false, info);
        LaKill.Text = info.killDesc;
        SpKillText.SpriteName = info.killSpName;
        SpKillText.UseNaturalSize();
        SpKillerBg.SpriteName = BandOf(info);
        SpKillerBorder.SpriteName = info.killer?.groupIndex == Red ? "hongkuang" : "lankuang";
        SpDeadBorder.SpriteName = info.decedent?.groupIndex == Red ? "hongkuang" : "lankuang";
        ShowHead(SpKillerHead, info.killer);
        ShowHead(SpDeadHead, info.decedent);
        for (var i = 0; i < SpAidHeads.Length; i++)
        {
            SpAidHeads[i].Object.Active = i < info.aids.Count;
            if (i < info.aids.Count)
                ShowHead(SpAidHeads[i], info.aids[i]);
        }

        // These three kinds have no beaten hero to show, so the second head and the stroke across
        // it are hidden. The killer's head is hidden for allKill, and for any kind that names no
        // killer.
        var hasVictim = info.type is not (MobaKOInfoType.allKill or MobaKOInfoType.towerKill or MobaKOInfoType.chaoshenKill);
        SpKillerHead.Object.Active = info.type != MobaKOInfoType.allKill && info.killer is not null;
        SpDeadHead.Object.Active = SpKillEffect.Object.Active = hasVictim;
        WdAid.Active = info.ShowAid;
        // SplashKillEffect fills the stroke before it lets it grow. Left full from the last piece,
        // it would skip the filling.
        SpKillEffect.Fill = 0;
        MoveHeads();
    }

    protected override void OnFrame()
    {
        if (!Headlines.IsFree)
        {
            // Interrupted before 0.7 + 1.5 = 2.2 seconds, the piece goes back to the front of the
            // queue and later plays again from its start. Once it has begun to fade it counts as
            // told and is dropped.
            if (playing && age < FadeIn + Stays)
                KoInfosToPlay.Insert(0, shown!);
            playing = false;
            GetComponent<Widget>()!.Alpha = 0;
            return;
        }

        if (!playing)
        {
            if (KoInfosToPlay.Count == 0)
                return;
            var next = KoInfosToPlay[0];
            KoInfosToPlay.RemoveAt(0);
            ShowOneInfo(next);
            return;
        }

        age += Time.Delta;
        // Rises during the first 0.7 seconds, then the second formula holds: at age 1.5 it gives
        // 1.875, which is clamped to 1, and at 2.6 it gives 1 − 0.4 / 0.8 = 0.5. At 3 seconds it
        // reaches 0, so the next piece starts unseen.
        GetComponent<Widget>()!.Alpha = Math.Clamp(age < FadeIn ? age / FadeIn : 1 - (age - FadeIn - Stays) / FadeAway, 0, 1);
        MoveHeads();
        if (age >= FadeIn && !isSplashed)
            FadeOut();
        playing = age < FadeIn + Stays + FadeAway;
    }

    /// <summary>It is told; before it fades the stroke falls.</summary>
    private void FadeOut()
    {
        // Runs once for each showing, as soon as the fade-in is over. It starts the effects and
        // the stroke only; the opacity is OnFrame's work.
        isSplashed = true;
        if (shown!.type is MobaKOInfoType.serialKill or MobaKOInfoType.multiKill)
            ShowKillEffect(KillEffect);
        else if (shown.type == MobaKOInfoType.firstKill)
            ShowKillEffect(FirstBloodEffect);
        // Ends a series that may still run from an earlier piece, so that two of them don't drive
        // the same stroke at double speed.
        CancelCalls(SplashKillEffect);
        CallEvery(SplashKillEffect, 0, StrokeStep);
    }

    private static void ShowKillEffect(SceneObject? effect)
    {
        if (effect == null)
            return;
        // Off and on again, because setting Active to true on an effect that is already active
        // would change nothing.
        effect.Active = false;
        effect.Active = true;
    }

    private void SplashKillEffect()
    {
        // Eight calls of 0.125 fill the stroke, then each call enlarges it by 1.2. The sixth
        // enlargement reaches about 2.99; the seventh would pass 3, so it sets the scale back to 1
        // and ends the series, after 15 calls in all.
        if (SpKillEffect.Fill < 1)
        {
            SpKillEffect.Fill += StrokePart;
            return;
        }

        splashScale *= StrokeGrows;
        if (splashScale > StrokeEnds)
        {
            splashScale = 1;
            CancelCalls(SplashKillEffect);
        }

        SpKillEffect.Object.LocalScale = new System.Numerics.Vector3(splashScale);
    }

    private void MoveHeads()
    {
        // Both heads wait 0.1 seconds, then slide inwards for 0.4. At age 0.3 the share is 0.5:
        // the decedent stands at 190 and the killer at −190, or at −210 for a tower, where the
        // killer stops at 180 instead of 140.
        var share = Math.Clamp((age - HeadsWait) / HeadsMove, 0, 1);
        var killer = shown!.type == MobaKOInfoType.towerKill ? HeadOfTower : HeadsTo;
        SpDeadHead.Object.LocalPosition = new(HeadsFrom + (HeadsTo - HeadsFrom) * share, 0, 0);
        SpKillerHead.Object.LocalPosition = new(-(HeadsFrom + (killer - HeadsFrom) * share), 0, 0);
    }

    private static string BandOf(MobaKOInfo info)
    {
        var isRed = info.killer?.groupIndex == Red;
        // The order matters for serialKill: from three in a row it gets the loud band, while one
        // or two fall through to the plain band of the killer's side.
        return info.type switch
        {
            MobaKOInfoType.firstKill => "yixuedi",
            MobaKOInfoType.allKill => isRed ? "shuangshalandi" : "shuangshahongdi",
            MobaKOInfoType.multiKill or MobaKOInfoType.endKill => Loud(),
            MobaKOInfoType.serialKill when info.SerialKillCount >= Run => Loud(),
            _ => isRed ? "hongdi" : "landi",
        };

        string Loud() => isRed ? "shuangshahongdi" : "shuangshalandi";
    }

    /// <summary>
    /// The skin's icon goes before the one in attrNode; with neither, or with nobody given, the
    /// sprite name is empty.
    /// </summary>
    private static void ShowHead(Sprite head, CharacterData? who) =>
        head.SpriteName = (who as HeroData)?.heroSkin?.iconName ?? who?.attrNode?.icon_name ?? "";
}
