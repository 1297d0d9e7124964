using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The button of a skill, a call or the healing: how long until it is ready, how long its next stroke can follow, and what the
/// player does with it.
/// </summary>
public sealed partial class SkillBtnCD : TouchBtn
{
    private const float Over = 0.01f;
    private const float SparkSeconds = 1.5f;

    /// <summary>What is ready sooner than it said runs down as fast as this: one sees that it was given.</summary>
    private const float Winds = 50;

    /// <summary>Who had so many seconds to wait, and needn't any more, reads the first times that it is ready.</summary>
    private const float Surprises = 4, GivenSeconds = 1.2f, GivenSize = 0.65f;

    private const int TellsGiven = 12;
    private const string Given = "SkillGiven";

    /// <summary>Covers the button while it can't be used for another reason than its wait.</summary>
    public SceneObject? LockGo;

    /// <summary>Healing: not now.</summary>
    public Sprite? CantUseSprite;

    /// <summary>Calls: which skill the hero brings, and the lock of a place that the player's level doesn't open yet.</summary>
    public Sprite? summonSkillIndexSprite, _jiesuoSprite;

    /// <summary>Shown while it is ready, and when it has just become so.</summary>
    public SceneObject? canUseEffect, cdOverEffect;

    /// <summary>Runs out while the next stroke can follow. A number on the button says when it is ready, and nothing else.</summary>
    public Sprite? skillCDSprite;

    /// <summary>Seconds until it is ready.</summary>
    public Label? cdLabel;

    /// <summary>1 to 4 for the skills by their place, 5 to 7 for calls.</summary>
    public int index;

    /// <summary>Off where nobody shall see that it has become ready.</summary>
    public bool isShowEffect = true;

    /// <summary>One reads the seconds also on a white lighthouse.</summary>
    private static readonly Colour UnderNumber = new(0.45f, 0.45f, 0.5f);

    private Sprite? _cdSprite;
    private float cd, cdConfig, initTotalCD;
    private float cdSkill, cdSkillCfg;
    private int indexOfSkill;
    private int shownSeconds = -1;
    private float halvedAt, shownWait;
    private bool isGiven;
    private int ownSize;

    /// <summary>When it was last used.</summary>
    internal float UsedAt { get; private set; } = float.MinValue;

    /// <summary>The hero only draws back for it: one sees it wait once there is something to see of the skill.</summary>
    internal bool IsComing { get; set; }

    /// <summary>The skill that it casts; none for calls and healing.</summary>
    public SkillNode? skillNode { get; set; }

    /// <summary>The button's own picture.</summary>
    public Sprite IconSprite { get; private set; } = null!;

    public bool isCD => cd > 0;

    /// <summary>It is ready, or so soon that a press needn't be made again.</summary>
    internal bool IsSoonReady => cd < FightTouch.KeepsOrders;

    /// <summary>Seconds until it is ready.</summary>
    public float CD => cd;

    /// <summary>Sets how long it takes from the next use on.</summary>
    public void SetCd(float cdCfg) => cdConfig = initTotalCD = cdCfg;

    /// <summary>It was used: the wait begins, unless it has begun already.</summary>
    public void StartCd()
    {
        if (cd > 0)
            return;
        HideskillCDSprite();
        UsedAt = Time.Seconds;
        cdConfig = cd = initTotalCD;
        ShowWait();
        SetActive(cdOverEffect, false);
        if (cd > 0)
            SetCanUseEffectState(false);
    }

    /// <summary>Takes seconds off a running wait; 0 ends it. Whoever had long to wait sees a spark bring that from what has earned it.</summary>
    /// <param name="from">Who has given it, if not the hero's own deed.</param>
    public void ResetCD(float resCD, CharacterState? from = null)
    {
        if ((resCD == 0 ? cd : Math.Min(cd, resCD)) > Surprises && (from.Alive() ?? CharacterManager.Steered) is { } giver && CharacterManager.IsSteered)
            LetFly(0, giver);
        Take(resCD);
    }

    private void Take(float resCD)
    {
        if (cd <= 0)
            return;
        isGiven |= (resCD == 0 || cd <= resCD) && cd > Surprises && CharacterManager.IsSteered && FirstTimes.IsNew(Given, TellsGiven);
        cdConfig = Math.Max(Over, cdConfig - resCD);
        cd = resCD == 0 ? Over : Math.Max(Over, cd - resCD);
    }

    /// <summary>What was used so shortly before hadn't done its work yet: it is ready again.</summary>
    internal void GiveBack(float within)
    {
        if (Time.Seconds - UsedAt < within)
            ResetCD(0);
    }

    /// <summary>It was used so long ago that it has met whomever it will.</summary>
    internal bool HasJustWorked => Time.Seconds - UsedAt is > Works and < Works + 0.5f;

    private const float Works = 2.5f;

    /// <summary>It met nobody: it shakes its head, and is ready again.</summary>
    internal void ComeBack()
    {
        ResetCD(0);
        Refuse();
    }

    /// <summary>Takes off half of all that it waits for, once for each use.</summary>
    internal void Halve()
    {
        if (halvedAt == UsedAt)
            return;
        halvedAt = UsedAt;
        ResetCD(initTotalCD / 2);
    }

    /// <summary>Goes on with the wait that another hero left.</summary>
    public void ChangeSkillSetCd(float setCd)
    {
        if (setCd == 0)
            return;
        shownWait = cd = Math.Min(initTotalCD, setCd);
        ShowWait();
    }

    /// <summary>Takes the wait away: the seconds that were left. A stroke that could still have followed doesn't any more: its skill waits.</summary>
    public float GetCurSkillCD()
    {
        if (cdSkill > 0)
            EndSegment();
        var left = cd;
        shownWait = cd = 0;
        ShowWait();
        return left;
    }

    /// <summary>For so many seconds the next press goes on with the skill.</summary>
    public void StartMultiSegmentSkillCd(int indexOfUI, float cdCfg)
    {
        (indexOfSkill, cdSkill, cdSkillCfg) = (indexOfUI, cdCfg, cdCfg);
        if (skillCDSprite == null)
            return;
        skillCDSprite.Fill = 1;
        skillCDSprite.Object.Active = true;
    }

    /// <summary>The next stroke can't follow any more from the next frame on.</summary>
    public void ResetSkillCD() => cdSkill = Over;

    /// <summary>Empties the mask.</summary>
    public void InitSkillBtn()
    {
        if (_cdSprite != null)
            _cdSprite.Fill = 0;
    }

    /// <summary>The next press begins the skill anew.</summary>
    public void HideskillCDSprite()
    {
        if (skillCDSprite == null)
            return;
        if (cdSkill > 0)
            CharacterManager.playerCS.Alive()?.ClearMultiSegmentSkill(indexOfSkill);
        cdSkill = 0;
        skillCDSprite.Object.Active = false;
    }

    /// <summary>Shows that it is ready, or no longer. An empty place never is.</summary>
    public void SetCanUseEffectState(bool state) => SetActive(canUseEffect, state && IconSprite.SpriteName.Length > 0);

    /// <summary>Not yet: one hears and sees it where one has pressed, and its seconds leap up.</summary>
    internal void Refuse() => Refusal.Begin(this, cdLabel.Alive()?.Object);

    protected override void OnCreated()
    {
        base.OnCreated();
        IconSprite = Object.GetOrAddComponent<Sprite>();
        ownSize = cdLabel.Alive()?.FontSize ?? 0;
        _cdSprite = Object.Find("CD").Alive()?.GetComponent<Sprite>();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FlySpark();
        if (cd > 0)
            Cool();
        else if (cdSkill > 0)
            CountSegment();
        if (cd <= 0 && shownWait > 0)
            ShowWait();
    }

    private void Cool()
    {
        cd -= Time.Delta;
        if (cd <= 0)
        {
            cd = 0;
            if (wokenBy == null)
                Finish();
        }

        ShowWait();
    }

    private void Finish()
    {
        if (cdOverEffect == null || !isShowEffect)
            return;
        SetActive(cdOverEffect, false);
        SetActive(cdOverEffect, true);
        SetCanUseEffectState(true);
        CancelCalls(HideSpark);
        CallLater(HideSpark, SparkSeconds);

        // Who looks on needn't know.
        if (CharacterManager.playerCS.Alive() is { isDie: false, pm: { isAutoMode: false } })
            FightSounds.Say("skill-ready");
    }

    private void HideSpark() => SetActive(cdOverEffect, false);

    private void ShowWait()
    {
        shownWait = IsComing ? 0 : Math.Max(cd, shownWait - (wokenBy == null ? Winds : 1) * Time.Delta);
        if (_cdSprite != null)
            _cdSprite.Fill = cdConfig > 0 ? Math.Min(1, shownWait / cdConfig) : 0;
        var seconds = (int)MathF.Ceiling(shownWait);
        if (cdLabel == null || seconds == shownSeconds)
            return;
        shownSeconds = seconds;
        IconSprite.Colour = seconds > 0 ? UnderNumber : Colour.White;
        cdLabel.Object.Active = seconds > 0 || isGiven;
        cdLabel.FontSize = seconds > 0 ? ownSize : (int)(ownSize * GivenSize);
        cdLabel.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : TI18N.GetLang(Given);
        if (seconds > 0)
            return;
        isGiven = false;
        CallLater(HideWord, GivenSeconds);
    }

    private void HideWord()
    {
        if (shownSeconds == 0)
            SetActive(cdLabel.Alive()?.Object, false);
    }

    private void CountSegment()
    {
        var left = cdSkill - Time.Delta;
        if (left > 0)
        {
            cdSkill = left;
            if (skillCDSprite != null)
                skillCDSprite.Fill = cdSkill / cdSkillCfg;
            return;
        }

        EndSegment();
    }

    private void EndSegment()
    {
        HideskillCDSprite();
        cdSkill = 0;
        StartCd();
    }

    private static void SetActive(SceneObject? shown, bool isActive)
    {
        if (shown != null)
            shown.Active = isActive;
    }
}
