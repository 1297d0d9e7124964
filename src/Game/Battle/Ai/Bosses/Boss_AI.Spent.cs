using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// His great blow has missed: that is the moment to strike him, and all of him says so.
public partial class Boss_AI
{
    /// <summary>The movement that shows it, how long it takes, and the sign over him.</summary>
    private const string Breathless = "spent";
    internal const string OpenSign = "Effect/Prefabs/Team/open";
    private const float BreathlessSeconds = 3, RestSeconds = 4;

    /// <summary>He gasps with his whole body, but where others bow he leans back by so much of it: one looks from above, and is to see his face, not his lid.</summary>
    private const float Bows = -0.35f;

    /// <summary>From so far away his sign has the size of its description: on the screen it is always as large, and larger over whom one has caught off guard.</summary>
    private const float UsualDistance = 4, LargerSign = 1.4f;

    /// <summary>Whoever has just struck him needs no sign for it: it is back if they stop for so long, and grows and shrinks in so many seconds.</summary>
    private const float GoesOnStriking = 1, SignGrows = 0.15f;

    /// <summary>A mark that has struck the player's hero so shortly before is the one that has opened him.</summary>
    private const float JustNow = 0.4f;

    /// <summary>So long one sees the blow with which he has had enough.</summary>
    private const float SeesLastBlow = 0.4f;

    /// <summary>He is good for nothing.</summary>
    internal bool IsResting { get; private set; }

    /// <summary>Not because he is out of breath, but because the player was right.</summary>
    internal bool IsOutwitted { get; private set; }

    /// <summary>And lies on his back.</summary>
    private bool isFlat;

    private bool mayRest, isAgain, wasMarking, hasGotUp;
    private string pose = Breathless;
    private float restsSince, restsUntil, staysUntil, enoughSince, markingSince, signSize;

    /// <summary>How wide he is for the rules while he doesn't lie open; 0 until then.</summary>
    private float ownRadius;
    private SceneObject? openSign;
    private Action? afterRest;

    /// <summary>
    /// Whoever has lured a great blow out of him and wasn't there finds him out of breath: he neither walks nor strikes nor marks the ground, and blows hurt him more, as long
    /// as the sign stands over him and not a moment longer. Auto has nothing of it.
    /// </summary>
    private void GetBreath()
    {
        var isMarking = IsWarning || marks.Exists(static mark => !mark.IsFree);
        var hero = StoryRules.IsStory || Global.isFightGuide ? CharacterManager.Steered : null;
        if (IsResting)
        {
            if (HasStage && hero != null)
                return;
            SizeSign();
            var isMetInTime = Time.Seconds > restsUntil - JustNow && CharacterManager.IsStrikingSince(thisCs, restsUntil);
            if (isMetInTime)
                TenderSpot?.Renew(JustNow);
            if (isMarking && !IsOutwitted || IsAway && !IsOpened || hero == null || (Time.Seconds >= restsUntil && !isMetInTime || HasHadEnough) && !GetsUp())
                EndRest();
            else if (!HasStage && !isAgain && Time.Seconds >= restsUntil - BreathlessSeconds)
                isAgain = ShowRest() ?? true;
            return;
        }

        if (isMarking && !wasMarking)
            markingSince = Time.Seconds;
        wasMarking = isMarking;
        if (isMarking || IsAway || !thisCs.IsTender || hero == null)
            mayRest = true;
        // Of a figure that comes down bit by bit one step may be enough: whoever stands in its gap since then has found the way out.
        else if (mayRest && (mayRest = Time.Seconds > hero.MarkedAt + JustNow && HasMoved(marksEnd > markingSince ? MathF.Min(markingSince, rowSince) : markingSince)))
            BeginRest(Breathless, RestSeconds);
    }

    /// <summary>They have taken all that this moment was worth: he is up at once, and nobody strikes in vain. One sees the last blow first, and he waits for whoever has been called.</summary>
    private bool HasHadEnough
    {
        get
        {
            if (!IsOpened || Health.HasMoreToGive)
                enoughSince = Time.Seconds;
            return Time.Seconds > MathF.Max(enoughSince + SeesLastBlow, staysUntil);
        }
    }

    /// <summary>While people talk minds rest, too, and nobody has to strike anybody.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndRest();
        Land();
    }

    /// <summary>He can't keep still, and does nothing else. Nobody has earned that, so nothing more lies open to blows.</summary>
    /// <param name="bell">What it asks for.</param>
    internal void Dance(int bell, float seconds)
    {
        (IsResting, mayRest, restsSince, restsUntil, pose) = (true, false, Time.Seconds, Time.Seconds + seconds, BellDance.Steps);
        isAgain = true; // his feet go on by themselves
        BellDeed.Show(bell, Object, seconds);
    }

    /// <summary>Somebody comes for whom he is to stay as he is: for so long his rest doesn't run out, nor does the time of his trick.</summary>
    internal void StayFor(float seconds)
    {
        if (!IsResting || !thisCs.IsOpen)
            return;
        restsUntil += seconds;
        staysUntil = Time.Seconds + seconds;
        TenderSpot?.Renew(restsUntil - Time.Seconds);
        HomeBell.Current?.Lend(seconds);
    }

    /// <summary>The share that is left of it, and so many seconds: what is begun later comes too late.</summary>
    internal float RestLeft => IsResting ? Math.Clamp((restsUntil - Time.Seconds) / (restsUntil - restsSince), 0, 1) : 0;

    internal float OpenFor => IsResting ? restsUntil - Time.Seconds : 0;

    private SkillBuff? TenderSpot => SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(thisCs, (long)SkillBuffType.WoundDeeper);

    /// <summary>As he comes to himself, or falls; at once if he doesn't rest, because auto has just taken over.</summary>
    internal void AfterRest(Action what)
    {
        if (IsResting)
            afterRest += what;
        else
            what();
    }

    private void BeginRest(string looks, float seconds)
    {
        (IsResting, mayRest, isAgain, hasGotUp, restsSince, restsUntil, pose) = (true, false, false, false, Time.Seconds, Time.Seconds + seconds, looks);
        thisCs.IsOpen = true;
        Widen();
        TenderSpot?.Renew(seconds);
        ShowRest();
        FightSounds.Tell("open", thisCs);
        PutSign(thisCs.mHeadPoint);
        DeedLine.Begin(new ShortDeed(TI18N.GetLang("TurnNowYou"), seconds, () => thisCs.Alive() is { IsOpen: true, isDie: false } && !HasStage, works: () => Turn?.Asks is null or "", isSigned: true));
    }

    /// <summary>A blow counts now, though he doesn't rest: over him, or over whoever it sends to him. Asked in each picture.</summary>
    /// <param name="over">None while it wouldn't.</param>
    private void ShowSign(SceneObject? over)
    {
        if (IsResting)
            return;
        var place = over == Object ? thisCs.mHeadPoint : over;
        if (over == null || place == null)
            TakeSign();
        else if (openSign.Alive()?.Parent == place)
            SizeSign();
        else
            PutSign(place, over == Object ? 0 : ThirdCamera.HeightOf(over) / over.LocalScale.Y);
    }

    private void PutSign(SceneObject? over, float high = 0)
    {
        TakeSign();
        if (over.Alive() == null || EffectPool.Instance.Spawn(OpenSign) is not { } sign)
            return;
        sign.SetParent(over, Keep.Local);
        (sign.LocalPosition, sign.LocalScale, sign.Active) = (Vector3.UnitY * high, Vector3.One, true);
        openSign = sign;
        SizeSign();
    }

    private void TakeSign()
    {
        if (openSign != null)
            EffectPool.Instance.Despawn(openSign, true);
        openSign = null;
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

    /// <summary>Whoever stands on red ground is to leave it first: until then nothing tells them to strike, and nothing lies over him while they do. Nor does it while he only keeps his last breath for what he has to say: that is to be seen, and no blow takes anything from him.</summary>
    private void SizeSign()
    {
        if (openSign.Alive()?.GetComponent<EffectPlayer>() is not { } looks || Camera.Main is not { } camera)
            return;
        signSize = Maths.MoveTowards(signSize, CharacterManager.Steered is { } striking && Time.Seconds < striking.MetAt + GoesOnStriking ? 0 : 1, Time.Delta / SignGrows);
        looks.Size = signSize * Vector3.Distance(camera.Object.Position, openSign!.Position) / UsualDistance / MathF.Max(openSign.WorldScale.Y, 0.01f) * (thisCs.IsOffGuard ? LargerSign : 1);
        looks.Left = IsResting ? RestLeft : Turn?.OpenLeft ?? 1;
        looks.Strength = CharacterManager.Steered is { } hero && EffectBossWarn.Awaits(hero) || BrokenFor > 0 || Health.IsHeldOut ? 0 : 1;
    }

    internal void EndRest()
    {
        if (!IsResting)
            return;
        if (IsOutwitted && !IsOpened && !StaysDown)
            Lie(Vector3.UnitZ, 0);
        if (IsOpened && Turn is { IsThere: false } && !thisCs.isDie)
            thisCs.SetOutOfReach(true);
        IsResting = IsOutwitted = IsOpened = isFlat = LiesLow = false;
        thisCs.IsOpen = thisCs.IsOffGuard = thisCs.StaysPut = false;
        Health.Open(0);
        Narrow();
        quietUntil = MathF.Max(quietUntil, Time.Seconds + BetweenMarks);
        TenderSpot?.Remove(thisCs);
        GetComponent<ModelRenderer>().Alive()?.StopActing(pose);
        TakeSign();
        (var after, afterRest) = (afterRest, null);
        after?.Invoke();
    }
}
