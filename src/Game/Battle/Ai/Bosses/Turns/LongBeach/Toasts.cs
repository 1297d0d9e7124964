using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He holds one slice after the other over the fire: white, golden, black. Whoever strikes while it is golden sends it to the hungry people around the fire, and the last one comes down on
/// his own head, butter side down.
/// </summary>
internal sealed class Toasts(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>How long each slice takes until it is golden: sooner each time.</summary>
    private static readonly float[] Browns = [1.4f, 1, 0.75f];

    /// <summary>So long it stays golden, and black. A blow may begin a little too soon.</summary>
    private const float Golden = 1.35f, Burns = 0.3f, Black = 0.6f, Soon = 0.2f, Begins = 0.9f, Pause = 0.2f;

    /// <summary>Where he stands behind the fire, how high the bread is, and from where one reaches it with anything.</summary>
    private const float Behind = 2.1f, High = 1.35f, Before = 0.5f, Large = 1.4f, Reach = 2.6f, Sees = 15;

    /// <summary>To somebody who is hungry, and up before it comes down again.</summary>
    private const float FliesSeconds = 0.6f, FliesHigh = 1.1f, UpSeconds = 1.5f, UpHigh = 4.2f, Spins = 900, Pops = 1.25f, InHands = 0.6f, Mouth = 0.7f;

    private const float WordsSeconds = 1.7f, BlindSeconds = 6, GloatSeconds = 2;

    private const string Slice = "toast_slice";

    /// <summary>What he says: too soon, too late, as each but the last slice leaves him, as that one does, and if there is nothing left but coal.</summary>
    private const int TooSoon = 0, TooLate = 1, Taken = 2, Last = 4, Coal = 5;

    private static readonly Colour Raw = Colour.White, Done = new(1, 0.7f, 0.26f), Burnt = new(0.16f, 0.12f, 0.13f), Shine = new(1, 0.8f, 0.15f);

    /// <summary>On his prongs, over his eyes.</summary>
    private static readonly Vector3 OnHead = new(0, 0.6f, 0.04f);

    private readonly string[] words = TI18N.GetLang("ToastsWords").Split('|');
    private SceneObject fork = null!;
    private SceneObject? slice, thrown;
    private ModelRenderer? eater;
    private CharacterState[] hungry = [];
    private SkillStatus last;
    private Vector3 overFire, from;
    private float onSince, nextAt = Begins, thrownAt;
    private int given;
    private bool isGolden, hasLanded;

    public override bool TakesBlows => true;

    public override bool IsWatching => Beckons == null && !isGolden;

    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && Between(hero.Object.Position, Middle) > Reach ? fork.Alive() : null;

    public override (float Done, int All) Progress => (given, Browns.Length);

    protected override float Waits => 14;

    protected override bool IsDone => hasLanded;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        var way = IntoPicture;
        Mind.PutUp(Middle + way * Behind);
        Guest.Object.LookAt(Middle with { Y = Guest.Object.Position.Y });
        overFire = Middle + Vector3.UnitY * High - way * Before;
        fork = Show("toasting_fork", overFire, Large);
        fork.LookAt(overFire - way);
        Stare(true);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (thrown != null)
            Fly();
        var isNew = Strikes(hero) && hero.mCurSkillStatus != last;
        last = Strikes(hero) ? hero.mCurSkillStatus : default;
        if (slice == null)
        {
            if (Since > nextAt && given < Browns.Length)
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
        fork.Destroy();
        slice.Alive()?.Destroy();
        thrown.Alive()?.Destroy();
        Mind.Move(Ground(Guest.Object.Position, Behind, Middle));
        if (hasLanded)
        {
            var hat = PutOn("toast_hat", Bone.Chest, OnHead);
            Mind.Outwit("outwitted", BlindSeconds);
            Mind.AfterRest(() => hat.Alive()?.Destroy());
            return;
        }

        Mind.Speak(words[Coal], WordsSeconds);
        Mind.Gloat(GloatSeconds);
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
        (slice, onSince, isGolden) = (Show(Slice, overFire, Large), Since, false);
        slice.Rotation = fork.Rotation;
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
        slice.LocalScale = new Vector3(isDone ? Pops * Large : Large);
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
        thrown = Show(Slice, overFire, Large);
        thrown.GetComponent<ModelRenderer>()!.Tint = Done;
        (from, thrownAt) = (overFire, Since);
        given++;
        TakeOff(given < Browns.Length ? Taken + given - 1 : Last);
        eater = given < Browns.Length ? SceneBaseManager.instance.Alive()?.Hungry(given) : null;
        Rolling.Dust(from);
        FightSounds.Tell("critical", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        if (given == Browns.Length)
            Boss_AI.HoldBreath();
    }

    private void Fly()
    {
        var isLast = given == Browns.Length;
        var gone = Math.Min(1, (Since - thrownAt) / (isLast ? UpSeconds : FliesSeconds));
        var to = isLast ? Guest.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(Guest.Object) : (eater.Alive()?.Object.Position ?? Middle + IntoPicture * Behind) + Vector3.UnitY * Mouth;
        thrown!.Position = Maths.Arc(from, to, isLast ? UpHigh : FliesHigh, gone);
        thrown.Angles = new Vector3(Spins * gone, Spins * gone / 3, 0);
        if (gone < 1)
            return;
        thrown.Destroy();
        thrown = null;
        hasLanded = isLast;
        if (isLast || eater.Alive() is not { } happy)
            return;
        happy.Act("hurray");
        FightSounds.Tell("gear-hook", Guest);
        var held = Show(Slice, happy.Object.Position, InHands);
        held.GetComponent<ModelRenderer>()!.Tint = Done;
        Stuck.On(happy, Bone.HandR, held, Vector3.Zero);
    }
}
