using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// His great blow has missed: that is the moment to strike him, and all of him says so.
public partial class Boss_AI
{
    /// <summary>The movement that shows it, how long it takes, and the sign over him.</summary>
    private const string Breathless = "spent", OpenSign = "Effect/Prefabs/Team/open";
    private const float BreathlessSeconds = 3, RestSeconds = 4;

    /// <summary>He gasps with his whole body, but where others bow he leans back by so much of it: one looks from above, and is to see his face, not his lid.</summary>
    private const float Bows = -0.35f;

    /// <summary>Who has been outwitted has no tricks left.</summary>
    private const float OnlyStrikes = 60;

    private const float SlowMotion = 0.3f, SlowSeconds = 0.25f;

    /// <summary>From so far away his sign has the size of its description: on the screen it is always as large.</summary>
    private const float UsualDistance = 4;

    /// <summary>A mark that has struck the player's hero so shortly before is the one that has opened him.</summary>
    private const float JustNow = 0.4f;

    /// <summary>Who lies flat isn't flat.</summary>
    private const float Thick = 0.15f;

    /// <summary>Whoever outwits him before he has shown all takes as much at once, and may take as much again with their own blows: these shares of his health at least, and harder blows than usual.</summary>
    private const float AtABlow = 0.08f, ByHand = 0.1f, Harder = 1.5f;

    /// <summary>One has so long to see what has become of him, even if he can't lose more.</summary>
    private const float Enjoyed = 2;

    /// <summary>Caught off guard he needs so much longer to come to himself, his stars are so many times as large, and more of what it is worth waits for one's own blows.</summary>
    private const float OffGuardSeconds = 2, LargerSign = 1.4f, LessAtABlow = 0.4f;

    /// <summary>Once his own game has laid him low each blow of the player's takes this share of his health at least: in its midst, and in the end.</summary>
    private const float GivesInBetween = 0.012f, GivesAtTheEnd = 0.025f;

    /// <summary>Where more of him is still to be seen a blow takes this part of what lies open.</summary>
    private const float PartAtABlow = 0.3f;

    private bool isResting, mayRest, isAgain, isOutwitted, isFlat, wasMarking;
    private string pose = Breathless;
    private float restsSince, restsUntil, markingSince;

    /// <summary>Whoever has outwitted him gets him down to this share of his health while he is good for nothing; 0 where nothing holds them up.</summary>
    private float opensTo;

    /// <summary>No blow takes more than this share of what lies open then.</summary>
    private float opensAtABlow = 1;

    /// <summary>He lies open in the midst of his trick, which goes on afterwards.</summary>
    private bool isOpened;

    /// <summary>What he does next comes as soon as he is up, whatever health he has.</summary>
    private bool isNextDue;
    private SceneObject? openSign;

    /// <summary>How wide he is for the rules while he doesn't lie open; 0 until then.</summary>
    private float ownRadius;
    private Action? afterRest;

    /// <summary>
    /// Whoever has lured a great blow out of him and wasn't there finds him out of breath: he neither walks nor strikes nor marks the ground, and blows hurt him more, as long
    /// as the sign stands over him and not a moment longer. Auto has nothing of it.
    /// </summary>
    private void GetBreath()
    {
        var isMarking = IsWarning || marks.Exists(static mark => !mark.IsFree);
        var hero = StoryRules.IsStory || Global.isFightGuide ? CharacterManager.Steered : null;
        if (isResting)
        {
            SizeSign();
            if (isMarking && !isOutwitted || IsAway && !isOpened || hero == null || Time.Seconds >= restsUntil)
                EndRest();
            else if (!isAgain && Time.Seconds >= restsUntil - BreathlessSeconds)
                isAgain = ShowRest() ?? true;
            return;
        }

        if (isMarking && !wasMarking)
            markingSince = Time.Seconds;
        wasMarking = isMarking;
        if (isMarking || IsAway || !thisCs.IsTender || hero == null)
            mayRest = true;
        else if (mayRest && (mayRest = Time.Seconds > hero.MarkedAt + JustNow && HasMoved(markingSince)))
            BeginRest(Breathless, RestSeconds);
    }

    /// <summary>While people talk minds rest, too, and nobody has to strike anybody.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndRest();
        Land();
    }

    /// <summary>Something else than a blow costs him so much of all his health, and may be his end.</summary>
    internal void Lose(float share, CharacterState hero)
    {
        Relax();
        (thisCs.Paced, thisCs.Keeps) = (1, 0);
        thisCs.Hp((int)MathF.Ceiling(share * thisCs.maxHp / thisCs.DamagePercent), HUDType.Crit, false, hero, false);
    }

    /// <summary>He can't keep still, and does nothing else. Nobody has earned that, so nothing more lies open to blows.</summary>
    internal void Dance(float seconds)
    {
        (isResting, mayRest, restsSince, restsUntil, pose) = (true, false, Time.Seconds, Time.Seconds + seconds, BellDance.Steps);
        isAgain = true; // his feet go on by themselves
        BellDance.Begin(Object, seconds);
    }

    private SkillBuff? TenderSpot => SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(thisCs, (long)SkillBuffType.WoundDeeper);

    /// <summary>
    /// Whoever plays has outwitted him: half of what that is worth is gone at a blow, the world holds its breath, and he is good for nothing while they strike down the other half.
    /// If he has nothing more to show all of it goes at once, and he can fall.
    /// Auto has nothing of it.
    /// </summary>
    /// <param name="looks">The clip that shows what has become of him.</param>
    /// <param name="way">Where he has fallen, if he lies there turned over (<see cref="Lie"/>).</param>
    /// <param name="turns">How far.</param>
    public void Outwit(string? looks, float seconds, Vector3 way = default, float turns = 0)
    {
        if (CharacterManager.Steered is not { } hero || thisCs.isDie)
            return;
        Judge(true);
        Relax();
        if (!HasOnlyStriker)
            rhythm.Clear(); // his old tricks are over
        while (NextAct is { turn: BossTurnKind.None } goesOn && goesOn.below == part?.below)
            rhythm.Add((acts.Dequeue(), 0)); // and so is this part: what he would have gone on with comes in the next one
        TimesOutwitted++;
        aiSkillHandler.Hold(GoesOn ? seconds + WordsSeconds : OnlyStrikes);
        (thisCs.Paced, thisCs.Keeps) = (1, 0);
        var isOffGuard = ForgetsHisRound();
        var goal = NextAct is { } next ? next.below / 100f : LastBreath;
        var worth = MathF.Max(AtABlow + ByHand, (part?.below ?? 0) / 100f - goal) - felt; // whoever has been hit before it has more of him left after it
        var opens = GoesOn ? MathF.Max(isOffGuard ? goal : AfterNext, thisCs.hpPercent - worth) : 0;
        var loss = opens > 0 ? (thisCs.hpPercent - opens) * (isOffGuard ? LessAtABlow : 0.5f) : thisCs.hpPercent - goal - Barely;
        if (loss > 0)
            thisCs.Hp((int)(loss * thisCs.maxHp / thisCs.DamagePercent), HUDType.Crit, true, hero, false);
        if (NextAct is { turn: BossTurnKind.None, marks.Length: 0 })
            Begin(acts.Dequeue()); // he has nothing left to show: this is his last part already
        else if (NextAct == null)
            partShownAt = 0; // nor does anybody have to see more
        Rolling.Startle(thisCs);
        ThirdCamera.Shake(ActShake);
        FightSounds.Tell("shield-breaks", thisCs);
        HoldBreath();
        EndRest();
        isOutwitted = thisCs.StaysPut = true;
        (opensTo, isNextDue) = (opens, opens > 0);
        thisCs.IsOffGuard = isOffGuard;
        BeginRest(looks ?? Breathless, isOffGuard ? seconds + OffGuardSeconds : seconds);
        restsSince += isOffGuard ? OffGuardSeconds / 2 : 0;
        isFlat = turns > 0;
        if (isFlat)
            Lie(way, turns);
    }

    /// <summary>His trick has ended one way or the other, and what comes of it follows at once: nobody has to strike him in between.</summary>
    internal void GoStraightOn() => (TimesOutwitted, isNextDue) = (TimesOutwitted + 1, true);

    /// <summary>What he has done himself leaves him good for nothing for so long, turned over: no prize, only a good moment to strike him.</summary>
    /// <param name="sharesUp">All that he still has to show is to be seen: until his next trick no blow takes more than a part of what lies before it.</param>
    internal void LieLow(string looks, float seconds, Vector3 way, float turns, bool sharesUp = false)
    {
        TimesOutwitted++;
        if (NextAct is { turn: BossTurnKind.None, marks.Length: 0 })
            Begin(acts.Dequeue()); // he has nothing left to show, and may fall
        EndRest();
        LiesLow = isOutwitted = isFlat = thisCs.StaysPut = true;
        thisCs.Gives = GivesAtTheEnd;
        if (sharesUp && acts.FirstOrDefault(act => IsMeant(act) && act.turn != BossTurnKind.None) is { } next)
            (opensTo, opensAtABlow, thisCs.Gives) = (next.below / 100f - Barely, PartAtABlow, GivesInBetween);
        BeginRest(looks, seconds);
        Lie(way, turns);
        DeedLine.Begin(new ShortDeed(TI18N.GetLang("TurnNowYou"), seconds, () => thisCs.Alive() is { IsOpen: true, isDie: false }));
    }

    /// <summary>Whoever has outplayed him needn't see the rest: only his end is left.</summary>
    internal void ShowNoMore()
    {
        while (acts.Count(IsMeant) > 1)
            acts.Dequeue();
    }

    /// <summary>In the midst of his trick the player was right: for so many seconds their own blows count in full, until he has this share of his health left.</summary>
    /// <param name="atABlow">No blow takes more than this share of what is left until then.</param>
    internal void LieOpen(string looks, float seconds, float keeps, float atABlow = 1)
    {
        EndRest();
        LiesLow = isOpened = isOutwitted = thisCs.StaysPut = true;
        (opensTo, opensAtABlow) = (MathF.Max(keeps, LastBreath), atABlow);
        (thisCs.Invincible, thisCs.Invisible, thisCs.Gives) = (false, false, GivesInBetween);
        BeginRest(looks, seconds);
        FightTouch.OfferAgain();
    }

    /// <summary>He does so now.</summary>
    internal bool IsLyingOpen => isOpened && isResting;

    /// <summary>Nobody has caught him off guard, and nobody says so.</summary>
    internal bool LiesLow { get; private set; }

    /// <summary>
    /// Whoever has the answer to his trick at a glance, does more than strike, and hasn't been hit by anything of his before, catches him off guard: he forgets the round that he wanted to fight before his next one, and
    /// all that it was worth lies open at once.
    /// </summary>
    private bool ForgetsHisRound()
    {
        if (turn is not { IsAtAGlance: true } || HasOnlyStriker || metPlayerAt > float.MinValue || NextAct is not { isRound: true } || !acts.Skip(1).Any(static act => IsMeant(act) && act.turn != BossTurnKind.None))
            return false;
        acts.Dequeue();
        return true;
    }

    /// <summary>The share of his health at which comes what follows his next act.</summary>
    private float AfterNext => acts.Where(act => IsMeant(act) && act.below < NextAct!.below).Select(static act => act.below / 100f).DefaultIfEmpty(LastBreath).First();

    /// <summary>So many times whoever plays has outwitted him by now.</summary>
    internal int TimesOutwitted { get; private set; }

    /// <summary>He will get up and try his trick again, at once or after another row of marks.</summary>
    internal bool HasEncore => NextAct is { turn: not BossTurnKind.None } || trick != BossTurnKind.None && acts.Any(act => act.turn == trick);

    private bool GoesOn => HasEncore || NextAct is { isRound: true };

    /// <summary>As he comes to himself, or falls; at once if he doesn't rest, because auto has just taken over.</summary>
    internal void AfterRest(Action what)
    {
        if (isResting)
            afterRest += what;
        else
            what();
    }

    /// <summary>What a trick has left behind for the next one. It goes once he has none to come: so nothing stays if auto takes over between two.</summary>
    internal List<SceneObject> Left { get; } = [];

    private void TidyUp()
    {
        Left.ForEach(static thing => thing.Alive()?.Destroy());
        Left.Clear();
    }

    /// <summary>Until he is himself again he is seen turned over: he falls there, and gets up.</summary>
    /// <param name="way">Where he has fallen.</param>
    /// <param name="turns">A quarter lies flat, a half stands on his head.</param>
    internal void Lie(Vector3 way, float turns)
    {
        var middle = ThirdCamera.HeightOf(Object) / 2;
        var lands = Roll(way, turns, turns == 0 ? 0 : -middle * (1 - MathF.Abs(MathF.Cos(turns * MathF.Tau))) + Thick, falls: true);
        if (turns != 0)
            CallLater(Thud, lands);
    }

    private void Thud()
    {
        Rolling.Dust(Object.Position);
        FightSounds.Tell("bump", thisCs);
        ThirdCamera.Shake(1);
    }

    /// <summary>The world holds its breath as a great blow falls.</summary>
    internal static void HoldBreath()
    {
        Time.Factor = SlowMotion;
        CDTimer.GetInstance().AddCD(SlowSeconds, static (_, _) => Time.Factor = 1);
    }

    /// <summary>Whoever has outwitted him has laid him on his back.</summary>
    internal bool IsLaidFlat => isFlat && isOutwitted;

    /// <summary>In the first night nobody shows his last blow: whom it meets on his back stays there.</summary>
    internal bool StaysDown => Global.isFightGuide && IsLaidFlat && thisCs.currentHp <= 0;

    private void BeginRest(string looks, float seconds)
    {
        (isResting, mayRest, isAgain, restsSince, restsUntil, pose) = (true, false, false, Time.Seconds, Time.Seconds + seconds, looks);
        thisCs.IsOpen = true;
        Widen();
        TenderSpot?.Renew(seconds);
        ShowRest();
        FightSounds.Tell("open", thisCs);
        if (thisCs.mHeadPoint.Alive() is not { } head || EffectPool.Instance.Spawn(OpenSign) is not { } sign)
            return;
        sign.SetParent(head, Keep.Local);
        (sign.LocalPosition, sign.LocalScale, sign.Active) = (Vector3.Zero, Vector3.One, true);
        openSign = sign;
        SizeSign();
    }

    /// <summary>Blows reach whoever lies open from as far as the eye says: for the rules large guests are narrow.</summary>
    private void Widen()
    {
        if (thisCs.cc.Alive() is not { } body || ownRadius > 0 || !StoryRules.OpenOnesAreReached)
            return;
        ownRadius = body.Radius;
        body.Radius = MathF.Max(ownRadius, Bodies.GirthOf(thisCs) / MathF.Max(Object.WorldScale.Z, 0.01f));
    }

    private void Narrow()
    {
        if (ownRadius > 0 && thisCs.cc.Alive() is { } body)
            body.Radius = ownRadius;
        ownRadius = 0;
    }

    private bool? ShowRest() => GetComponent<ModelRenderer>().Alive()?.Act(pose, bends: pose == Breathless ? Bows : 1);

    private void SizeSign()
    {
        if (openSign.Alive()?.GetComponent<EffectPlayer>() is { } looks && Camera.Main is { } camera)
            looks.Size = Vector3.Distance(camera.Object.Position, openSign!.Position) / UsualDistance / MathF.Max(openSign.WorldScale.Y, 0.01f) * (thisCs.IsOffGuard ? LargerSign : 1);
    }

    private void EndRest()
    {
        if (!isResting)
            return;
        if (isOutwitted && !isOpened && !StaysDown)
            Lie(Vector3.UnitZ, 0);
        if (isOpened && turn is { IsThere: false } && !thisCs.isDie)
            (thisCs.Invincible, thisCs.Invisible) = (true, true);
        (isOpened, isResting, isOutwitted, isFlat, LiesLow, thisCs.IsOpen, thisCs.IsOffGuard, thisCs.StaysPut, thisCs.Gives, opensTo, opensAtABlow) = (false, false, false, false, false, false, false, false, 0, 0, 1);
        Narrow();
        quietUntil = MathF.Max(quietUntil, Time.Seconds + BetweenMarks);
        TenderSpot?.Remove(thisCs);
        GetComponent<ModelRenderer>().Alive()?.StopActing(pose);
        if (openSign != null)
            EffectPool.Instance.Despawn(openSign, true);
        openSign = null;
        (var after, afterRest) = (afterRest, null);
        after?.Invoke();
    }
}
