using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He holds one slice after the other over the fire: white, golden, black. Whoever strikes while it is golden sends it to the hungry people around the fire, and the last one comes down on
/// his own head, butter side down. Then he makes a single one for everybody, as large as a bed: the first golden side is turned over, and with the second it comes down on him, too.
/// </summary>
internal sealed class Toasts(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>How long each slice takes until it is golden, sooner each time, and each side of the great one.</summary>
    private static readonly float[] Slices = [1.4f, 1, 0.75f], Sides = [1.6f, 1.1f];

    /// <summary>So long it stays golden, and black. A blow may begin a little too soon.</summary>
    private const float Golden = 1.35f, Burns = 0.3f, Black = 0.6f, Soon = 0.2f, Begins = 0.9f, Pause = 0.2f;

    /// <summary>The bread is between him and whoever plays, and one sees all three. So far he stands beside the fire and behind it, and so far they do; friends stand before it.</summary>
    private const float Beside = 1.75f, Behind = 0.7f, HerosAside = 1.65f, HerosBehind = 0.6f, FriendsAside = 1.7f, FriendsBefore = 1.6f;

    /// <summary>How high the bread is, and from where one reaches it with anything.</summary>
    private const float High = 1.5f, Large = 1.4f, Reach = 2.8f, Sees = 15;

    /// <summary>The great one lies back, so that one sees all of it, and they make room for it.</summary>
    private const float Greater = 2.7f, LiesBack = 68, MakeRoom = 0.7f;

    /// <summary>To somebody who is hungry, and up before it comes down again.</summary>
    private const float FliesSeconds = 0.6f, FliesHigh = 1.1f, UpSeconds = 1.5f, UpHigh = 4.2f, Spins = 900, Pops = 1.25f, InHands = 0.6f, Mouth = 0.7f;

    /// <summary>What is so large takes longer, turns over slowly, and ends around his neck.</summary>
    private const float TurnsOverSeconds = 0.8f, TurnsOverHigh = 1.4f, HalfTurns = 540, GreatUpSeconds = 1.5f, GreatUpHigh = 5, Collar = 0.62f;

    private const float WordsSeconds = 1.7f, BlindSeconds = 6, GloatSeconds = 2;

    private const string Slice = "toast_slice", Buttered = "toast_hat";

    /// <summary>What he says: too soon, too late, as each but the last slice leaves him, as that one does, if there is nothing left but coal, and as the great one is turned over, and flies.</summary>
    private const int TooSoon = 0, TooLate = 1, Taken = 2, Last = 4, Coal = 5, TurnsOver = 6, NotAgain = 7;

    private static readonly Colour Raw = Colour.White, Done = new(1, 0.7f, 0.26f), Burnt = new(0.16f, 0.12f, 0.13f), Shine = new(1, 0.8f, 0.15f);

    /// <summary>On his prongs, over his eyes.</summary>
    private static readonly Vector3 OnHead = new(0, 0.6f, 0.04f), AroundNeck = new(0, -0.28f, 0);

    private readonly string[] words = TI18N.GetLang("ToastsWords").Split('|');
    private SceneObject fork = null!;
    private SceneObject? slice, thrown;
    private ModelRenderer? eater;
    private CharacterState[] hungry = [];
    private Vector3 overFire, from;
    private Quaternion turned;
    private float onSince, nextAt = Begins, thrownAt;
    private int given;
    private bool isGolden, hasLanded;

    public override bool TakesBlows => true;

    public override bool IsWatching => Beckons == null && !isGolden;

    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && Between(hero.Object.Position, Middle) > Reach ? fork.Alive() : null;

    public override (float Done, int All) Progress => (given, Browns.Length);

    private float[] Browns => IsEncore ? Sides : Slices;

    private float Size => IsEncore ? Greater : Large;

    protected override float Waits => 14;

    protected override bool IsDone => hasLanded;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        var (way, aside, room) = (IntoPicture, HerosSide, IsEncore ? MakeRoom : 0);
        Mind.PutUp(Middle - aside * (Beside + room) + way * Behind);
        Guest.Object.LookAt((Middle - way * Beside) with { Y = Guest.Object.Position.Y }); // and we see his face
        overFire = Middle + Vector3.UnitY * High;
        fork = Show("toasting_fork", overFire, Large);
        fork.LookAt(overFire - way);
        Stare(true);
        if (CharacterManager.Steered is { isDie: false } hero)
            Place(hero, Middle + aside * (HerosAside + room) + way * HerosBehind);
    }

    public override void Play()
    {
        SeatFriends();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (thrown != null)
            Fly();
        var isNew = StrikesAnew(hero);
        if (slice == null)
        {
            if (Since > nextAt && given < Browns.Length && (thrown == null || !IsEncore))
                HoldOut();
            return;
        }

        var now = Since - onSince;
        var golden = Browns[given];
        Brown(now, golden);
        if (now > golden + Golden + Black)
        {
            TakeOff(TooLate);
        }
        else if (isNew && Between(hero.Object.Position, Middle) <= Reach)
        {
            if (now > golden - Soon && now < golden + Golden + Burns / 2)
                Give(hero);
            else if (now < golden && !hero.attackTarget.IsStanding()) // else it was meant for somebody
                TooEarly();
        }
    }

    public override void End()
    {
        base.End();
        Stare(false);
        ComeBack();
        fork.Destroy();
        slice.Alive()?.Destroy();
        thrown.Alive()?.Destroy();
        Mind.Move(Ground(Guest.Object.Position, Beside, Middle));
        if (hasLanded)
        {
            var hat = IsEncore ? Show(Buttered, Guest.Object.Position, Greater) : PutOn(Buttered, Bone.Chest, OnHead);
            if (IsEncore)
                Stuck.On(Guest, Bone.Chest, hat, AroundNeck);
            if (!IsEncore)
                Say("ToastOnHead", 2 * WordsSeconds);
            Mind.Outwit(IsEncore ? null : "outwitted", BlindSeconds);
            Mind.AfterRest(() => hat.Alive()?.Destroy());
            return;
        }

        Mind.Speak(words[Coal], WordsSeconds);
        Mind.Gloat(GloatSeconds);
    }

    /// <summary>All of it happens between the two, where one sees it.</summary>
    private static void Place(CharacterState hero, Vector3 place)
    {
        var from = hero.Object.Position;
        hero.pm!.FastMove(BattleUtil.Flat(place - from), false);
        foreach (var skin in hero.GetSkins())
            skin.Alive()?.Hop(from);
        Rolling.Dust(hero.Object.Position);
    }

    private void SeatFriends()
    {
        var aside = Maths.RightOf(IntoPicture) * FriendsAside;
        foreach (var friend in Friends)
        {
            Await(friend, Middle + aside - IntoPicture * FriendsBefore);
            aside = -aside;
        }
    }

    /// <summary>Everybody who came with him is hungry, too, and thinks of nothing else.</summary>
    private void Stare(bool isHungry)
    {
        hungry = [.. BattleUtil.FoesNear(Middle, Sees).Where(static foe => !BattleUtil.IsBoss(foe.CharData))];
        foreach (var foe in hungry)
        {
            foe.DisableScripts(!isHungry);
            if (!isHungry)
                continue;
            foe.pm?.Stop(true);
            foe.Object.LookAt(Middle with { Y = foe.Object.Position.Y });
        }
    }

    private void HoldOut()
    {
        (slice, onSince, isGolden) = (Show(Slice, overFire, Size), Since, false);
        slice.Rotation = turned = IsEncore ? fork.Rotation * Maths.Turn(-LiesBack, Vector3.UnitX) : fork.Rotation;
        Pose("exclaim");
        Gasp("wait");
        FightSounds.Tell("silenced", Guest);
    }

    private void Brown(float now, float golden)
    {
        var looks = slice!.GetComponent<ModelRenderer>()!;
        var isDone = now >= golden && now < golden + Golden;
        looks.Tint = now < golden ? Colour.Lerp(Raw, Done, MathF.Pow(now / golden, 2) * 0.8f) : Colour.Lerp(Done, Burnt, Math.Clamp((now - golden - Golden) / Burns, 0, 1));
        if (isDone == isGolden)
            return;
        isGolden = isDone;
        looks.Outline = isDone ? Shine : Colour.Clear;
        slice.LocalScale = new Vector3(isDone && !IsEncore ? Pops * Size : Size);
        FightSounds.Tell(isDone ? "bells" : "steam", Guest);
        if (!isDone)
            Rolling.Dust(overFire);
        Gasp(isDone ? "exclaim" : "startle");
    }

    /// <summary>All around the fire live with the bread, friend and foe.</summary>
    private void Gasp(string how)
    {
        foreach (var foe in hungry)
            foe.Alive()?.GetComponent<ModelRenderer>()?.Act(how);
        for (var i = 0; i < Browns.Length; i++)
            SceneBaseManager.instance.Alive()?.Hungry(i)?.Act(how);
    }

    /// <summary>It is cold again, and has to begin anew.</summary>
    private void TooEarly()
    {
        if (Since < onSince + Soon)
            return;
        onSince = Since;
        FightSounds.Tell("blocked", Guest);
        Mind.Speak(words[TooSoon], WordsSeconds);
    }

    private void TakeOff(int line)
    {
        slice!.Destroy();
        (slice, isGolden, nextAt) = (null, false, Since + Pause);
        Mind.Speak(words[line], WordsSeconds);
    }

    private void Give(CharacterState hero)
    {
        hero.Object.LookAt(Middle with { Y = hero.Object.Position.Y });
        thrown.Alive()?.Destroy();
        thrown = Show(Slice, overFire, Size);
        thrown.GetComponent<ModelRenderer>()!.Tint = Done;
        (from, thrownAt) = (overFire, Since);
        given++;
        var isLast = given == Browns.Length;
        TakeOff(IsEncore ? isLast ? NotAgain : TurnsOver : isLast ? Last : Taken + given - 1);
        eater = !IsEncore && !isLast ? SceneBaseManager.instance.Alive()?.Hungry(given) : null;
        Rolling.Dust(from);
        FightSounds.Tell("critical", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        if (isLast)
            Boss_AI.HoldBreath();
    }

    private void Fly()
    {
        var isLast = given == Browns.Length;
        var (seconds, high) = (IsEncore, isLast) switch
        {
            (true, true) => (GreatUpSeconds, GreatUpHigh),
            (true, false) => (TurnsOverSeconds, TurnsOverHigh),
            (false, true) => (UpSeconds, UpHigh),
            _ => (FliesSeconds, FliesHigh),
        };
        var gone = Math.Min(1, (Since - thrownAt) / seconds);
        var to = isLast ? Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * (IsEncore ? Collar : 1))
            : IsEncore ? overFire : (eater.Alive()?.Object.Position ?? Middle + IntoPicture) + Vector3.UnitY * Mouth;
        thrown!.Position = Maths.Arc(from, to, high, gone);
        if (IsEncore)
            thrown.Rotation = turned * Maths.Turn(HalfTurns * gone, Vector3.UnitX);
        else
            thrown.Angles = new Vector3(Spins * gone, Spins * gone / 3, 0);
        if (gone < 1)
            return;
        thrown.Destroy();
        thrown = null;
        hasLanded = isLast;
        if (!isLast && eater.Alive() is { } happy)
            Feed(happy);
    }

    private void Feed(ModelRenderer happy)
    {
        happy.Act("hurray");
        FightSounds.Tell("gear-hook", Guest);
        var held = Show(Slice, happy.Object.Position, InHands);
        held.GetComponent<ModelRenderer>()!.Tint = Done;
        Stuck.On(happy, Bone.HandR, held, Vector3.Zero);
    }
}
