using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the woken bells at home are for. Each hums over the sea once in a fight, when the player asks for it, the newest one first: the world holds its breath, and then everybody who fights them has to
/// do what that bell asks for (<see cref="BellDeed"/>). Meanwhile nobody can hurt the team, and all blows count in full. Whoever is nearly beaten as they ask takes heart: nobody is saved without a press. In the last level of its chapter a bell already hums in its sleep when one asks: one has felt it before one owns it. As long as the first bell is asleep one hears it
/// snore, and a friend does what a friend can. Auto has nothing of it.
/// </summary>
[PerAccount]
public sealed class HomeBell(HeroTeamScene battle) : IDeed
{
    /// <summary>This share of all health is nearly beaten.</summary>
    private const float NearlyBeaten = 0.3f;

    /// <summary>So long everybody does what a bell asks for that hums in its sleep; to one that is awake longer. So long the next one waits.</summary>
    private const float InItsSleep = 4, Between = 15;

    /// <summary>So long at least, though blows have taken all from the guest that they can: one wants to see him dance.</summary>
    private const float Least = 2;

    /// <summary>So much of all health the hero has back who asked for it; what a friend has to give is worth so much.</summary>
    private const float Heart = 0.4f, Supper = 0.15f;

    /// <summary>So long the world holds its breath.</summary>
    private const float BreathSeconds = 0.3f, Breath = 0.02f;

    /// <summary>Whoever is further away isn't the danger.</summary>
    private const float Near = 7;

    /// <summary>Whoever is nearest says something about it, and something else shortly before it ends.</summary>
    private const float Speaks = 0.5f, SpeaksLast = 0.8f, TheirWords = 1.7f;

    private const float WordsSeconds = 3, LooksSeconds = 3, Sighs = 1.2f, FromSky = 4, ChipsSize = 0.45f, OnHead = 0.3f, Eats = 1.6f;

    /// <summary>So many are worth a bell: then one is told of it, until one knows it.</summary>
    private const int Crowd = 3;

    private const string Hums = "Sound/Bells/over-the-sea", Snores = "Sound/Bells/snores", Wave = "Effect/Prefabs/Team/bell-hums", Chips = "chip_cone";

    private readonly HashSet<CharacterState> dancers = [];
    private int heard, sounds, said;
    private bool hasHelped, isStill, isShown, isOfUse;
    private float since, until, before, lent, lentUntil;

    /// <summary>The player has asked for these before.</summary>
    private static readonly HashSet<int> known = [];

    /// <summary>Those that can still hum in this fight, in their order: the newest first.</summary>
    private readonly List<int> bells = [.. StoryRules.BellInItsSleep is not 0 and var stirs ? [stirs] : Array.Empty<int>(), .. Enumerable.Range(1, StoryRules.BellsAwake).Reverse()];

    public static HomeBell? Current => SceneBaseManager.instance.Alive() is HeroTeamScene team ? team.Bell : null;

    /// <summary>Everybody has to dance.</summary>
    public bool IsHeard { get; private set; }

    /// <summary>As long as it is heard this is the only thing that there is to do: what a guest or a crowd asks for waits as they do. Only where that is blows anyway it goes on.</summary>
    public string? Asks => !IsHeard || !isShown || Dancer is { InDance: "" } ? null
        : StoryRules.BellIsTasted ? TI18N.GetLang("BellIsTasted")
        : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(Dancer is { } guest ? guest.InDance : "BellStrike"), BellDeed.Tell(sounds));

    bool IDeed.IsDone => false;

    /// <summary>The guest, as he dances.</summary>
    private Boss_AI? Dancer => battle.bossCs.Alive() is { isDie: false } guest && dancers.Contains(guest) ? guest.GetComponent<Boss_AI>().Alive() : null;

    /// <summary>So long everybody has danced in this fight by now, or waited for whom the player has called: that time counts for nobody's trick.</summary>
    public float Danced => before + Dances + lent - Math.Max(0, lentUntil - Time.Seconds);

    private float Dances => IsHeard ? Time.Seconds - since : 0;

    /// <summary>What lies on the ground as the dance ends comes down no sooner: whoever steers sees it again first.</summary>
    public float SeenBy { get; private set; } = float.MinValue;

    /// <summary>A trick stands still for so long.</summary>
    public void Lend(float seconds) => (lent, lentUntil) = (lent + seconds, Math.Max(lentUntil, Time.Seconds) + seconds);

    /// <summary>The one that hums next; 0 for none. Some only hum by themselves.</summary>
    private int Coming => Waiting.FirstOrDefault();

    /// <summary>One that is borrowed for the guest is kept for him: until he is there it is the turn of those that are awake.</summary>
    private IEnumerable<int> Waiting => bells.Where(bell => bell <= StoryRules.BellsAwake || !StoryRules.BellIsAsked || battle.bossCs.Alive() != null);

    /// <summary>The next one only hums in its sleep.</summary>
    public bool IsAsleep => Coming > StoryRules.BellsAwake;

    /// <summary>So many bells can still hum in this fight when the player asks.</summary>
    public int Left => StoryRules.HasBell && !battle.isFinish && !(IsAsleep && !StoryRules.BellIsAsked) ? Waiting.Count() : 0;

    /// <summary>Which one the player would hear now, or hears.</summary>
    public int Next => IsHeard && sounds > 0 ? sounds : Coming;

    /// <summary>It has its strength, whether anybody is there for it or not.</summary>
    public bool IsLoaded => Left > 0 && !IsHeard && (heard == 0 || Time.Seconds > until + Between);

    /// <summary>One would be heard now.</summary>
    public bool IsReady => IsLoaded && CanHelp;

    /// <summary>Somebody is there who can be struck while they dance, or from whom it would save the hero.</summary>
    internal bool WouldHelp => IsReady && Foes().Any(IsHeroWeak ? static foe => IsNear(foe, CharacterManager.Steered) : IsAtHand);

    /// <summary>The player's hero is nearly beaten, and it would help.</summary>
    public bool IsNeeded => !SceneBaseManager.GuestHasAllHeWants && IsHeroWeak && WouldHelp;

    internal static bool IsHeroWeak => CharacterManager.Steered is { hpPercent: < NearlyBeaten };

    /// <summary>The player hasn't asked for it yet, and could do so now. A guest's last stand has its own end: it would be wasted on that.</summary>
    internal bool IsNew => !known.Contains(Coming) && WouldHelp && Guest is not ({ IsAtHisStand: true } or { HasGivenAll: true });

    /// <summary>There are so many that it is worth it, or a guest.</summary>
    public bool IsNews => IsNew && (Guest != null || Foes().Count(IsAtHand) >= Crowd);

    private Boss_AI? Guest => battle.bossCs.Alive()?.GetComponent<Boss_AI>().Alive();

    private bool CanHelp => StoryRules.HasBell && battle.AllowsHelp && CharacterManager.Steered != null;

    /// <summary>It hums by itself as soon as a crowd wants to get even: all of them stay for that.</summary>
    internal bool IsToBeTasted => StoryRules.BellIsTasted && heard == 0 && CanHelp;

    /// <summary>Nothing but blows is asked for.</summary>
    public static bool IsDance => Current is { IsHeard: true };

    /// <summary>Whoever fights the player has no mind of their own now.</summary>
    public static bool Leads(CharacterState unit) => Current is { IsHeard: true } bell && bell.dancers.Contains(unit);

    /// <summary>Nobody does anything for so long, and nobody dances (<see cref="HelpingHand"/>).</summary>
    public void HoldStill(float seconds) => (before, IsHeard, isStill, since, until) = (before + Dances, true, true, Time.Seconds, Time.Seconds + seconds);

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        if (IsHeard)
        {
            if (Time.Seconds < until && Dancer is not { HasPlayedOut: true } && !(Time.Seconds > since + Least && (IsInVain || Dancer is { HasDancedOut: true } || battle.Sight is { HasDancedOut: true })) && CharacterManager.IsSteered && !battle.IsDecided && !battle.isFinish && (isStill || !isShown || Foes().Any()))
                LetDance();
            else
                End();
            return;
        }

        if (IsToBeTasted && battle.Sight is { IsGettingEven: true } && Foes().Count(IsAtHand) >= Crowd)
        {
            Ring(CharacterManager.Steered!, 0);
            return;
        }

        if (hasHelped || Left > 0 || heard > 0 && !StoryRules.BellIsTasted || !CanHelp || !IsHeroWeak || CharacterManager.Steered is not { } hero || !Foes().Any(foe => IsNear(foe, hero)))
            return;
        hasHelped = true;
        Snore(hero);
    }

    /// <summary>The player asks for it.</summary>
    /// <returns>It is heard, whoever is there. If it was in vain it hums again.</returns>
    public bool Ask()
    {
        if (!IsReady)
            return false;
        known.Add(Coming);
        Ring(CharacterManager.Steered!, IsHeroWeak ? Heart : 0);
        return true;
    }

    /// <summary>Nobody has danced within reach, and nobody has taken heart.</summary>
    private bool IsInVain => !isStill && !isOfUse;

    /// <summary>Somebody stands there who can be struck while they dance.</summary>
    private static bool IsAtHand(CharacterState foe) => IsNear(foe, CharacterManager.Steered) && (foe.GetComponent<Boss_AI>().Alive() is { } guest ? guest.IsWithinReach : !foe.Invisible);

    private static bool IsNear(CharacterState foe, CharacterState? hero) => hero != null && BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, Near);

    private IEnumerable<CharacterState> Foes() => battle.enemy.Where(static foe => foe.IsStanding());

    /// <param name="heart">So much of all health the hero has back.</param>
    private void Ring(CharacterState hero, float heart)
    {
        (sounds, said, isOfUse) = (Coming, 0, heart > 0);
        var seconds = IsAsleep ? InItsSleep : BellDeed.SecondsOf(sounds);
        heard++;
        bells.Remove(sounds);
        (IsHeard, since, until) = (true, Time.Seconds, Time.Seconds + seconds);
        foreach (var friend in battle.mCurHero.Where(static friend => friend.IsStanding()))
        {
            var buffs = SkillBuffManager.GetInst();
            buffs.Strip(friend, [.. buffs.GetAllDebuffByCs(friend), .. buffs.GetBuffByCsAndType(friend, BuffType.translate)]);
            buffs.AddBuffs(0, (long)SkillBuffType.Invincible, seconds, friend, null, null, 0, false);
            buffs.GetSkillBuffByCsAndBuffType(friend, (long)SkillBuffType.Invincible)?.RemoveBuffEffect(); // it is the others whom one is to look at
            friend.Keeps = 1;
        }

        EffectPool.Instance.ShowAtOnce(Wave, hero.Object.Position, LooksSeconds);
        ThirdCamera.Shake(2);
        HoldBreath(Hums, () =>
        {
            if (IsHeard && hero.IsStanding())
                Show(hero, seconds, heart);
        });
    }

    /// <summary>Nothing moves but what one hears: its ring goes over a world that stands still.</summary>
    private static void HoldBreath(string sound, Action then)
    {
        AudioController.Instance.PlayUISound(sound, false, false);
        Time.Factor = Breath;
        CDTimer.GetInstance().AddCD(BreathSeconds, (_, _) =>
        {
            Time.Factor = 1;
            then();
        }, isRealTime: true);
    }

    /// <summary>Now everybody has heard it.</summary>
    private void Show(CharacterState hero, float seconds, float heart)
    {
        if (heart > 0)
            hero.Hp(-(int)(heart * hero.maxHp), HUDType.Cure, true, hero, false);
        FightTouch._instance.Alive()?.OfferAll();
        isShown = true;
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowBell(seconds, sounds);
    }

    private void LetSpeak()
    {
        var line = Time.Seconds < since + Speaks ? 0 : Time.Seconds < until - SpeaksLast ? 1 : 2;
        if (line <= said || CharacterManager.Steered is not { } hero)
            return;
        said = line;
        var speaker = Dancer is { } guest ? guest.Object : dancers.Where(static foe => foe.IsStanding()).MinBy(foe => Vector3.DistanceSquared(foe.Object.Position, hero.Object.Position))?.Object;
        var own = line == 1 && Dancer != null ? $"BellSays{sounds}In{GameLibrary.dungeonId}" : "";
        if (TI18N.GetLang(LanguageMgr.Find(own) == null ? (line == 1 ? "BellSays" : "BellEnds") + sounds : own) is { Length: > 0 } words && words.Split('|') is var lines)
            FightWords.Say(speaker, lines[GameLibrary.dungeonId / 2 % lines.Length], TheirWords); // not what the last guest has said
    }

    /// <summary>Whoever comes only now hears it, too.</summary>
    private void LetDance()
    {
        isOfUse |= Foes().Any(IsAtHand);
        if (!isStill)
            LetSpeak();
        foreach (var foe in Foes())
        {
            if (!dancers.Add(foe))
                continue;
            foe.GetComponent<Boss_AI>().Alive()?.HearBell(until - Time.Seconds);
            foe.GetComponent<Monster_AI>().Alive()?.HearBell();
            if (!isStill)
                BellDeed.Begin(sounds, foe, until - Time.Seconds, dancers.Count - 1);
        }
    }

    private void End()
    {
        if (IsInVain && sounds > 0)
        {
            bells.Add(sounds);
            bells.Sort(static (one, other) => other - one);
            (heard, until) = (heard - 1, Time.Seconds - Between);
        }

        (before, IsHeard, isStill, isShown) = (before + Dances, false, false, false);
        foreach (var friend in battle.mCurHero.Where(static friend => friend.Alive() != null))
        {
            friend.Keeps = 0;
            SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(friend, (long)SkillBuffType.Invincible)?.Remove(friend);
        }

        CharacterManager.Steered?.SeeFirst();
        SeenBy = Time.Seconds + CharacterState.SeesFirst;
        foreach (var foe in dancers.Where(static foe => foe.Alive() != null))
        {
            BellDeed.End(foe.Object);
            foe.GetComponent<Boss_AI>().Alive()?.ForgetBell();
        }

        dancers.Clear();
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.HideBell();
    }

    /// <summary>It would help, if it were awake. So whoever stands nearest gives away their supper.</summary>
    private void Snore(CharacterState hero)
    {
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowBell(Sighs, 0);
        HoldBreath(Snores, () => hero.Alive()?.CallLater(() => Share(hero, battle.mCurHero.Where(friend => friend != hero && friend.IsStanding())
            .MinBy(friend => Vector3.DistanceSquared(friend.Object.Position, hero.Object.Position))), Sighs));
    }

    private static void Share(CharacterState hero, CharacterState? friend)
    {
        if (!hero.IsStanding())
            return;
        var from = friend.IsStanding() ? friend.Object.Position + Vector3.UnitY : hero.Object.Position + new Vector3(0, FromSky, 0) - ThirdCamera.Into;
        var chips = Serve(hero, from);
        Flung.Begin(chips, hero.Object.Position + Vector3.UnitY, 0);
        if (friend.IsStanding())
            FightWords.Say(friend.Object, FirstTimes.Another("BellSleepsChips"), WordsSeconds);
        hero.CallLater(() =>
        {
            chips.Alive()?.Destroy();
            var caught = Serve(hero, hero.Object.Position);
            Stuck.On(hero, Bone.Head, caught, new Vector3(0, OnHead, 0));
            caught.Destroy(Eats);
            hero.Hp(-(int)(Supper * hero.maxHp), HUDType.Cure, true, hero, false);
            FightSounds.Tell("munches", hero);
        }, Flung.Seconds);
    }

    private static SceneObject Serve(CharacterState hero, Vector3 place) =>
        new SceneObject(Chips, hero.Object.Parent) { Position = place, LocalScale = new Vector3(ChipsSize) }.LookLike(Chips);
}
