using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What it does to him that the player was right: it costs him health, and he lies open to their own blows.
public partial class Boss_AI
{
    /// <summary>Who has been outwitted has no tricks left.</summary>
    private const float OnlyStrikes = 60;

    /// <summary>One has so long to see what has become of him, even if he can't lose more.</summary>
    private const float Enjoyed = 1.4f;

    /// <summary>Caught off guard he needs so much longer to come to himself.</summary>
    private const float OffGuardSeconds = 2;

    /// <summary>However little of him is left for his trick, it is worth so much that he lies open.</summary>
    private const float WorthOpening = 0.05f;

    private float crashedAt = float.MinValue;

    /// <summary>When it last did, in the time of his tricks.</summary>
    internal float FeltAt { get; private set; } = float.MinValue;

    /// <summary>He lies open in the midst of his trick, which goes on afterwards.</summary>
    internal bool IsOpened { get; private set; }

    /// <summary>What he does next comes as soon as he is up, whatever health he has.</summary>
    private bool isNextDue;

    /// <summary>His own trick costs him this share of all health.</summary>
    /// <param name="number">How its number looks, which stands at him, wherever that has happened.</param>
    internal void Feel(float share, HUDType number = HUDType.Crit)
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        Judge(true);
        Relax();
        Unbutton();
        Health.Feel(share, hero, number);
        FeltAt = Time.Seconds - (HomeBell.Current?.Danced ?? 0);
    }

    /// <summary>What the player has earned gets through whatever he has buttoned up.</summary>
    private void Unbutton()
    {
        if (thisCs.MagicShields > 0)
            HeroTeamScene.Unbutton(thisCs);
    }

    /// <summary>Something else than a blow costs him so much of all his health, and may be his end.</summary>
    internal void Lose(float share, CharacterState hero)
    {
        Relax();
        Health.Lose(share, hero);
    }

    /// <summary>His own game is his end, or he has what he wanted: nobody strikes him any more.</summary>
    internal void GoContent(CharacterState hero)
    {
        TimesOutwitted++;
        acts.Clear(); // what he would have said, had he been beaten, isn't true
        Lose(1, hero);
    }

    /// <summary>
    /// Whoever plays has outwitted him: half of what that is worth is gone at a blow, the world holds its breath, and he is good for nothing while they strike down the other half.
    /// If he has nothing more to show all of it goes at once, and he can fall.
    /// Auto has nothing of it.
    /// </summary>
    /// <param name="looks">The clip that shows what has become of him.</param>
    /// <param name="way">Where he has fallen, if he lies there turned over (<see cref="Lie"/>).</param>
    /// <param name="turns">How far.</param>
    /// <param name="forBlows">With nothing more to show he still has so much of his health left for the player's own blows.</param>
    public void Outwit(string? looks, float seconds, Vector3 way = default, float turns = 0, float forBlows = 0)
    {
        if (CharacterManager.Steered is not { } hero || thisCs.isDie)
            return;
        Judge(true);
        Relax();
        Unbutton();
        if (!HasOnlyStriker)
            rhythm.Clear(); // his old tricks are over
        while (NextAct is { turn: BossTurnKind.None } goesOn && goesOn.below == Part?.below)
            rhythm.Add((acts.Dequeue(), 0)); // and so is this part: what he would have gone on with comes in the next one
        TimesOutwitted++;
        aiSkillHandler.Hold(GoesOn ? seconds + WordsSeconds : OnlyStrikes);
        var isOffGuard = ForgetsHisRound();
        var opens = Health.LoseTrick(hero, isOffGuard, forBlows);
        EndShow();
        Rolling.Startle(thisCs);
        FightSounds.Tell("shield-breaks", thisCs);
        Crash(ActShake);
        EndRest();
        IsOutwitted = thisCs.StaysPut = true;
        HasGivenAll |= IsHisLast;
        isNextDue = opens > 0;
        Health.Open(opens);
        thisCs.IsOffGuard = isOffGuard;
        BeginRest(looks ?? Breathless, isOffGuard ? seconds + OffGuardSeconds : seconds);
        restsSince += isOffGuard ? OffGuardSeconds / 2 : 0;
        isFlat = turns > 0;
        if (isFlat)
            Lie(way, turns);
    }

    /// <summary>If he has nothing left to show this is his last part already, and he may fall.</summary>
    private void EndShow()
    {
        if (NextAct is { turn: BossTurnKind.None, marks.Length: 0 })
            Begin(acts.Dequeue());
        else if (NextAct == null)
            Health.ShowPartBy(0);
    }

    /// <summary>
    /// Whoever has the answer to his trick at a glance, does more than strike, and hasn't been hit by anything of his before, catches him off guard: he forgets the round that he wanted to fight before his next one, and
    /// all that it was worth lies open at once.
    /// </summary>
    private bool ForgetsHisRound()
    {
        if (Turn is not { IsAtAGlance: true } || HasOnlyStriker || metPlayerAt > float.MinValue || NextAct is not { isRound: true } || !acts.Skip(1).Any(act => IsMeant(act) && act.turn != BossTurnKind.None))
            return false;
        acts.Dequeue();
        return true;
    }

    /// <summary>The share of his health at which comes what follows his next act.</summary>
    internal float AfterNext => acts.Where(act => IsMeant(act) && act.below < NextAct!.below).Select(static act => act.below / 100f).DefaultIfEmpty(GuestHealth.LastBreath).First();

    /// <summary>What he has done himself leaves him good for nothing for so long, turned over: no prize, only a good moment to strike him.</summary>
    /// <param name="sharesUp">All that he still has to show is to be seen: until his next trick no blow takes more than a part of what lies before it.</param>
    /// <param name="keeps">What he does before that trick is to be seen, too, as soon as he is up: for it he keeps this share of his health.</param>
    internal void LieLow(string looks, float seconds, Vector3 way, float turns, bool sharesUp = false, float keeps = 0)
    {
        TimesOutwitted++;
        HasGivenAll |= IsHisLast;
        EndShow();
        isNextDue |= keeps > 0;
        EndRest();
        Crash(ActShake);
        LiesLow = IsOutwitted = isFlat = thisCs.StaysPut = true;
        if ((sharesUp || AwaitsStand) && acts.FirstOrDefault(act => IsMeant(act) && act.turn != BossTurnKind.None) is { } next)
            Health.Open(MathF.Max(next.below / 100f - GuestHealth.Barely, keeps));
        BeginRest(looks, seconds);
        Lie(way, turns);
    }

    /// <summary>What his game has built up to lands on him, or he on the ground; what comes of that a moment later is no second one.</summary>
    internal void Crash(int strength, Wreck how = Wreck.Pressed)
    {
        const float once = 1.5f;
        if (Time.Seconds < crashedAt + once)
            return;
        crashedAt = Time.Seconds;
        Bang.At(Object.Position, strength);
        if (Turn is not { KeepsHisThings: true })
            Bang.Shed(Object);
        Break(how);
    }

    /// <summary>Whoever runs into something, or has his own trick land on him, shows it with all of his body, and for as long as one needs to see it: only then does he speak.</summary>
    internal void Break(Wreck how, float seconds = 0.6f)
    {
        if (CharacterManager.Steered == null)
            return;
        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.Break(how, seconds);
    }

    /// <summary>Until then there is nothing else to see or to read about him.</summary>
    private float BrokenFor => GetComponent<ModelRenderer>().Alive()?.BrokenFor ?? 0;

    /// <summary>In the midst of his trick the player was right: for so many seconds their own blows count in full, until he has this share of his health left.</summary>
    internal void LieOpen(string looks, float seconds, float keeps, bool isFeast = false)
    {
        const string reels = "stagger";
        EndRest();
        Unbutton();
        if (looks == reels && BrokenFor == 0)
            Break(Wreck.Limp, 0.5f);
        LiesLow = IsOpened = IsOutwitted = thisCs.StaysPut = true;
        Health.Open(MathF.Max(MathF.Min(keeps, thisCs.hpPercent - WorthOpening), GuestHealth.LastBreath));
        thisCs.SetOutOfReach(false);
        BeginRest(looks, seconds);
        staysUntil = isFeast ? restsUntil : staysUntil;
        FightTouch.OfferAgain();
    }

    /// <summary>Whoever has outplayed him needn't see the rest: only his end is left.</summary>
    internal void ShowNoMore()
    {
        while (acts.Count(IsMeant) > 1)
            acts.Dequeue();
    }

    /// <summary>He does so now.</summary>
    internal bool IsLyingOpen => IsOpened && IsResting;

    /// <summary>Nobody has caught him off guard, and nobody says so.</summary>
    internal bool LiesLow { get; private set; }

    /// <summary>Whoever has outwitted him has laid him on his back.</summary>
    internal bool IsLaidFlat => isFlat && IsOutwitted;

    /// <summary>In the first night nobody shows his last blow: whom it meets on his back stays there.</summary>
    internal bool StaysDown => Global.isFightGuide && IsLaidFlat && thisCs.currentHp <= 0;

    /// <summary>So many times whoever plays has outwitted him by now.</summary>
    internal int TimesOutwitted { get; private set; }

    /// <summary>He will get up and try his trick again, at once or after another row of marks.</summary>
    internal bool HasEncore => NextAct is { turn: not (BossTurnKind.None or BossTurnKind.TakesHisStand) } || trick != BossTurnKind.None && acts.Any(act => act.turn == trick);

    /// <summary>His last joke was on him: a joke is over with one blow, and not with so much work.</summary>
    private bool IsHisLast => StoryRules.IsPlayed && !GoesOn && !ToCome.Any(static act => act.turn != BossTurnKind.None);

    internal bool GoesOn => HasEncore || AwaitsStand || NextAct is { isRound: true };
}
