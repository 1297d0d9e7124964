using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The kinds of text that rise over units.</summary>
public enum HUDType
{
    Crit, Cure, Miss, DamageEnemy, DamagePlayer, Bleeding, Immune, MagicImmune, PhysicImmune, FixImmune, SuckBlood, Absorb,

    /// <summary>The player's hero has stepped off marked ground in time.</summary>
    GotAway,
}

/// <summary>Shows numbers and bars over units. Where nobody watches there is none.</summary>
public sealed partial class HUDAndHPBarManager : Component
{
    private const string Numbers = "HUD/HUD Text", Prompt = "ESPrompt";
    private const float ShortPrompt = 1.5f;
    private const float BeatEvery = 5, BeatSeconds = 2;
    private const int Beats = 30;

    /// <summary>What the hero loses looks as grave as it is: this share of all health is a plain wound.</summary>
    private const float PlainWound = 0.05f;

    /// <summary>Of help that comes in drops no number rises: less than this share of all health.</summary>
    private const float LeastHelp = 0.03f;

    /// <summary>So many times harder than a plain blow a skill is, as long as there was none to compare with.</summary>
    private const float GreatBlow = 3;

    /// <summary>Whom the same blow meets within this time it meets at once; a skill's next beat may come as late.</summary>
    private const float OneStroke = 0.6f;

    /// <summary>What meets many in one moment is one blow, whatever it was: a thing that rolls, say.</summary>
    private const float OneMoment = 0.2f;

    /// <summary>How soon a new plain blow counts for what is usual.</summary>
    private const float Learns = 0.25f;

    /// <summary>The running battle's.</summary>
    public static HUDAndHPBarManager? instance;

    private readonly Dictionary<SceneObject, HUDText> hudDic = [];
    private readonly Dictionary<string, SceneObject> panels = [];
    private readonly NumberPlaces places = new();
    private SceneObject? mHudPanel;

    /// <summary>The player's last blow, the number that tells of it, and when it last met somebody.</summary>
    private (SkillNode? Blow, HUDText? Number, float At) stroke;

    /// <summary>What that blow has cost each whom it met.</summary>
    private readonly Dictionary<SceneObject, int> met = [];

    /// <summary>What the player's hero does with a plain blow in this fight.</summary>
    private float usualBlow;

    /// <summary>The hardest plain one. Where one reads "Crit" the number is larger than that: at a guest who gives way little at a time it is a blow like any other.</summary>
    private int hardestPlain;
    private CharacterState? whoseUsual;

    /// <summary>Whoever was hit so shortly before or after hasn't got away: nobody reads that they have.</summary>
    private const float NotHitFor = 0.8f, NotHitAfter = 0.2f;

    /// <summary>Whoever has just read what they did so well needn't read that they did it.</summary>
    private const float Praised = 1.5f;

    private float heroHitAt = float.MinValue, praisedAt = float.MinValue;

    /// <summary>So long the player reads what a hit has cost their hero, and nothing else: whatever else there is to say about it comes one by one.</summary>
    internal const float WoundIsRead = 0.7f;

    internal static bool IsHeroStruck => instance.Alive() is { } screen && Time.Seconds - screen.heroHitAt is >= 0 and < WoundIsRead;

    /// <summary>Lets a number rise over a unit, if it concerns the player's own hero.</summary>
    /// <param name="time">Seconds for which it stands still first.</param>
    /// <param name="by">Whose deed it is: what the player's companions do has no numbers.</param>
    public void HUD(SceneObject target, int count, HUDType hType, float time, CharacterState? by = null)
    {
        var struck = target.GetComponent<CharacterState>();
        if (CharacterManager.playerCS.Alive() is { } player)
        {
            if (!Concerns(player, struck, by))
                return;
            if (hType == HUDType.DamageEnemy && struck != null && struck != player)
                hType = HUDType.DamagePlayer; // red is what the hero loses, also when a foe burns
        }

        if (hType is HUDType.DamagePlayer or HUDType.Crit && struck.Alive()?.GetComponent<Boss_AI>().Alive() is { IsPlainlySeen: true })
            return; // his bar tells it
        if (hType is HUDType.DamagePlayer or HUDType.Crit && struck.Alive() is { Grade: BlowGrade.Wasted } && by.Alive() is { IsMainHero: true })
            return; // whoever reads a number goes on striking

        if (hType == HUDType.GotAway)
        {
            CallLater(() => Praise(target), NotHitAfter);
            return;
        }

        if (hType == HUDType.DamageEnemy && struck != null && struck == CharacterManager.playerCS)
        {
            Feel(struck, count);
            NumberOf(target)?.Forget(HUDType.GotAway);
        }

        if (hType is HUDType.Cure or HUDType.SuckBlood && struck != null && Math.Abs(count) < struck.maxHp * LeastHelp)
            return; // the bar tells it
        var isOnOpen = by.Alive() is { IsMainHero: true } && struck.Alive() is { Grade: BlowGrade.Great };
        if (isOnOpen)
            BossBlood.Jump(struck!);
        if (struck != null && hType is HUDType.DamagePlayer or HUDType.Crit)
            Tell(struck!, count, hType, time, by, isOnOpen);
        else
            NumberOf(target)?.Add(count, hType, time, hType == HUDType.DamageEnemy && struck != null ? struck.maxHp * PlainWound : 0, isOnOpen, by);
    }

    /// <summary>What has been told of blows at him is old news, but for the one that has just landed: it is often the greatest.</summary>
    internal static void ForgetBlows(SceneObject guest)
    {
        if (instance.Alive()?.hudDic.GetValueOrDefault(guest) is { } numbers)
            numbers.ForgetOldBlows();
    }

    /// <summary>A number or a word of praise can be read there.</summary>
    internal static bool HasNumberAt(PlateRoom.Area room) => instance.Alive()?.places.IsTaken(room) == true;

    /// <summary>Nobody is praised for having left red ground while they stand on the next.</summary>
    internal static void ForgetPraise(CharacterState hero) => instance.Alive()?.NumberOf(hero.Object)?.Forget(HUDType.GotAway);

    /// <summary>They have brought down several with one step, or left red ground at the last moment: that takes the place of "Dodged!".</summary>
    /// <returns>They could read it.</returns>
    internal static bool PraiseStep(CharacterState hero, string words)
    {
        if (instance.Alive() is not { } screen || Time.Seconds - screen.heroHitAt is >= 0 and <= NotHitFor || DeedLine.IsUrgent)
            return false;
        screen.NumberOf(hero.Object)?.Forget(HUDType.GotAway, HUDType.Cure, HUDType.SuckBlood);
        screen.NumberOf(hero.Object)?.Add(0, HUDType.GotAway, 0, feat: words);
        screen.praisedAt = Time.Seconds;
        return true;
    }

    private void Praise(SceneObject hero)
    {
        if (hero != null && Time.Seconds - heroHitAt is < 0 or > NotHitFor && Time.Seconds - praisedAt is < 0 or > Praised && !DeedLine.IsUrgent && DeedLine.HasGotAway)
            NumberOf(hero)?.Add(0, HUDType.GotAway, 0);
    }

    /// <summary>One blow has one number, however many it meets: at the one whom it has met hardest, and it says what it did to them. So numbers can be compared.</summary>
    private void Tell(CharacterState struck, int count, HUDType kind, float time, CharacterState? by, bool isOnOpen)
    {
        var (target, blow) = (struck.Object, struck.BlowNow);
        var isSame = blow is not null && blow == stroke.Blow && (blow.site != 0 || !met.ContainsKey(target));
        var goesOn = Time.Seconds < stroke.At + (isSame ? OneStroke : OneMoment) && stroke.Number != null;
        if (!goesOn)
        {
            met.Clear();
            stroke = (blow, NumberOf(target), Time.Seconds);
        }
        else if (isSame && blow!.site != 0)
        {
            stroke.At = Time.Seconds;
        }

        if (by == CharacterManager.playerCS && blow is { site: 0 } && kind == HUDType.DamagePlayer)
            hardestPlain = Math.Max(hardestPlain, count);
        if (kind == HUDType.Crit && count <= hardestPlain)
            kind = HUDType.DamagePlayer;
        var before = met.GetValueOrDefault(target);
        met[target] = count = isSame ? before + count : Math.Max(before, count);
        var hardest = met.Values.Max();
        var isElsewhere = stroke.Number.Alive() is { } last && last.Unit != target;
        if (count < hardest || isElsewhere && by.Alive()?.attackTarget != struck && met.Any(one => one.Key != target && one.Value == hardest))
            return;
        if (isElsewhere)
            stroke.Number.Alive()?.Forget(HUDType.DamagePlayer, HUDType.Crit);
        var usual = UsualBlow(count, kind, struck, by, isNew: !goesOn);
        if (kind == HUDType.DamagePlayer && blow is { site: 0, IsLastOfRow: false } && !isOnOpen && count < GreatBlow * usual)
            return; // weapon, body, and how that answers: a plain number would lie over all three, unless it was worth a great one
        stroke.Number = NumberOf(target);
        stroke.Number.Alive()?.Add(count, kind, time, usual, isOnOpen, by);
    }

    /// <summary>The blow that has just landed did something that one waits for.</summary>
    internal static void Proclaim(string word) => instance.Alive()?.stroke.Number.Alive()?.Proclaim(word);

    private HUDText? NumberOf(SceneObject target)
    {
        if (!hudDic.TryGetValue(target, out var text) || text == null)
        {
            if (Make(Numbers, mHudPanel) is not { } made || made.GetComponent<HUDText>() is not { } widget)
                return null;
            hudDic[target] = text = widget;
            (text.places, text.Unit) = (places, target);
        }

        return text;
    }

    /// <summary>What all blows are compared with: one sees how hard one was without reading it.</summary>
    private float UsualBlow(int count, HUDType kind, CharacterState struck, CharacterState? by, bool isNew)
    {
        var hero = CharacterManager.playerCS;
        if (hero != whoseUsual)
            (whoseUsual, usualBlow, hardestPlain) = (hero, 0, 0);
        var isPlain = by == hero && kind == HUDType.DamagePlayer && !struck.IsTender && struck.BlowNow is { site: 0 };
        if (usualBlow == 0)
            usualBlow = isPlain ? count : count / GreatBlow;
        else if (isPlain && isNew)
            usualBlow = Maths.Lerp(usualBlow, Math.Min(count, usualBlow * GreatBlow), Learns);
        return usualBlow;
    }

    /// <summary>Forgets a unit's numbers at once; those in the air may still fly for a while.</summary>
    public void DestroyHUD(SceneObject target, float time)
    {
        if (hudDic.Remove(target, out var text) && text != null)
            text.Object.Destroy(time);
    }

    /// <summary>The fight is over: no number lies over those who cheer.</summary>
    public void HideNumbers()
    {
        if (mHudPanel != null)
            mHudPanel.Active = false;
    }

    /// <summary>A guest falls: no bar, sign or number lies over that.</summary>
    public void HideAll()
    {
        foreach (var panel in panels.Values)
            panel.Active = false;
        foreach (var number in mHudPanel.Alive()?.Children ?? [])
            number.Active = false;
    }

    /// <summary>Puts a bar among those of its kind.</summary>
    public void AddHUDAndHP(SceneObject bar, Modestatus state)
    {
        var name = state switch
        {
            Modestatus.Player or Modestatus.NpcPlayer => "Player",
            Modestatus.Monster => "monster",
            Modestatus.Tower => "Tower",
            _ => "",
        };
        if (name.Length > 0)
            bar.SetParent(PanelOf(name), Keep.Local);
    }

    /// <summary>Marks whoever has to be kept safe: the mark beats for a while if they were hurt in the last seconds.</summary>
    public SceneObject? AddPrompt(SceneObject? target)
    {
        if (MakePrompt(target) is not { } prompt || prompt.GetComponent<GrowTween>() is not { } beat)
            return null;
        prompt.GetComponent<UIFollowTarget>()!.Caption = SceneUIManager.instance.Alive()?.escoiNpc.Alive()?.Object;
        prompt.Active = false; // what it says was just announced
        var ward = target!.GetComponentAbove<CharacterState>();
        var health = ward.Alive()?.currentHp ?? 0;
        CDTimer.GetInstance().AddCD(BeatEvery, (_, _) =>
        {
            var before = health;
            health = ward.Alive()?.currentHp ?? 0;
            if (beat == null || health >= before)
                return;
            prompt.Active = true;
            beat.PlayForward();
            beat.CallLater(Rest, BeatSeconds);
        }, Beats);
        return prompt;

        void Rest()
        {
            beat.ResetToStart();
            beat.Enabled = false;
            prompt.Active = false; // it would hide who fights beside the cart
        }
    }

    /// <summary>A short call over a chest.</summary>
    public void AddBoxPrompt(SceneObject? target, string content)
    {
        if (MakePrompt(target) is not { } prompt)
            return;
        prompt.GetComponentBelow<Label>()!.Text = content;
        prompt.Destroy(ShortPrompt);
    }

    /// <summary>A hand that shows whom to touch.</summary>
    public SceneObject? PointAt(SceneObject target)
    {
        if (Resource.CreatPrefabs("Pointer", PanelOf("Player"), Vector3.Zero, "HUD/") is not { } hand)
            return null;
        hand.GetComponent<UIFollowTarget>()!.target = target;
        return hand;
    }

    protected override void OnCreated()
    {
        instance = this;
        mHudPanel = Object.Find("HudPanel");
    }

    /// <summary>Whether the player's own hero has struck, or their guest, or the hero is struck.</summary>
    private static bool Concerns(CharacterState player, CharacterState? struck, CharacterState? by) =>
        struck == null || struck == player
        || struck.groupIndex != player.groupIndex && (by == null || by == player || by.Master == player);

    private SceneObject? MakePrompt(SceneObject? target)
    {
        if (target == null || Resource.CreatPrefabs(Prompt, PanelOf("Player"), Vector3.Zero, "HUD/") is not { } prompt)
            return null;
        var follower = prompt.GetComponent<UIFollowTarget>()!;
        (follower.target, follower.IsPlate) = (target, true);
        return prompt;
    }

    private static SceneObject? Make(string path, SceneObject? parent) => ResourceManager.Instance.LoadPrefab(path)?.Copy(parent);

    private SceneObject PanelOf(string name)
    {
        if (panels.TryGetValue(name, out var known))
            return known;
        var made = new SceneObject(name, Object) { Layer = Object.Layer };
        made.AddComponent<Panel>().Depth = 1;
        return panels[name] = made;
    }
}
