using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What becomes of it: who eats it, whom it hits, and what else flies around the fire.
internal sealed partial class Toasts
{
    /// <summary>Each slice of a row that falls into the fire takes so much of it, and one for which somebody is to blame again; so long it is on its way.</summary>
    private const float Smothers = 0.04f, SmothersAgain = 0.12f, FallsSeconds = 0.3f;

    /// <summary>Each slice that is sent home gives it back so much.</summary>
    private const float Kindles = 0.03f;

    /// <summary>What burns costs whoever plays this share of all health, and each time so much more, up to that.</summary>
    private const float Blamed = 0.06f, MoreBlamed = 0.03f, MostBlamed = 0.18f;

    /// <summary>What is so large turns over slowly, and ends around his neck.</summary>
    private const float TurnsOverSeconds = 0.8f, TurnsOverHigh = 1.4f, GreatUpSeconds = 1.2f, GreatUpHigh = 1.3f, Collar = 0.62f, CollarSize = 2;

    /// <summary>What lands on them is as large as a wardrobe: so long it presses them flat, and for so long what was burnt leaves them black.</summary>
    private const float Flattens = 0.26f, SootSeconds = 2.6f;

    /// <summary>Whoever catches a slice leaps so far towards the fire for it.</summary>
    private const float Catches = 0.7f;

    /// <summary>A friend draws back for so long before the wood flies.</summary>
    private const float DrawsBack = 0.35f, LogSize = 0.5f, SparksSeconds = 1;

    private const string Wood = "driftwood", Sparks = "Effect/Prefabs/Hit/Critical";

    /// <summary>On his prongs, over his eyes, one on top of the other, on whose face it lands, and where one eats it.</summary>
    internal static readonly Vector3 OnFace = new(0, 0.15f, 0.3f);
    private static readonly Vector3 OnHead = new(0, 0.6f, 0.04f), AroundNeck = new(0, -0.28f, 0), AtMouth = new(0, -0.05f, 0.42f);

    /// <summary>While it is white a friend throws wood on the fire, each in turn.</summary>
    private void Stoke()
    {
        if (Friends.ToArray() is not { Length: > 0 } friends || friends[stoked++ % friends.Length] is not { } friend || !friend.IsStanding())
            return;
        friend.Object.FaceTo(Middle);
        friend.GetComponent<ModelRenderer>()?.Act("heaves");
        Mind.CallLater(() =>
        {
            if (IsOver || !friend.IsStanding())
                return;
            var from = friend.Object.Position + Vector3.UnitY * Hand;
            var log = Show(Wood, from, LogSize);
            flights.Add(new(log, FliesSeconds, gone => (log.Position, log.Angles) = (Maths.Arc(from, Middle, FliesHigh, gone), new Vector3(Spins * gone / 2, 0, 90)), () =>
            {
                log.Destroy();
                EffectPool.Instance.Show(Sparks, Middle, SparksSeconds);
                FightSounds.Tell("steam", Guest);
            }));
        }, DrawsBack);
    }

    /// <summary>It falls into the fire, which is none the better for it. The last of what he holds out he throws at whoever he blames: until then their eyes are on the others.</summary>
    private void Burn(CharacterState hero, Bread bread)
    {
        Remove(bread);
        missed.Add(bread.Aside);
        Mind.Judge(false);
        Rolling.Dust(bread.Thing.Position);
        if (breads.Count > 0)
        {
            Drop(bread.Thing, Smothers);
            return;
        }

        Pose("laugh");
        Blame(hero, bread.Thing, hero.maxHp * Math.Min(MostBlamed, Blamed + MoreBlamed * burnt++), TooLate);
    }

    /// <summary>One sees it go, and what it costs.</summary>
    private void Drop(SceneObject bread, float smothers)
    {
        var from = bread.Position;
        flights.Add(new(bread, FallsSeconds, gone => bread.Position = Vector3.Lerp(from, Middle, gone * gone), () =>
        {
            bread.Destroy();
            Rolling.Dust(Middle);
            FightSounds.Tell("steam", Guest);
            SceneBaseManager.instance.Alive()?.Smother(smothers);
        }));
    }

    /// <summary>It comes at them, and every other time the fire that they look after has enough of coal, too: whoever never gets it right loses that.</summary>
    private void Blame(CharacterState hero, SceneObject bread, float costs, int word)
    {
        var isForFire = misses % 2 == 1;
        Mind.Speak(words[isForFire ? Coal : word], WordsSeconds);
        if (isForFire)
            SceneBaseManager.instance.Alive()?.Smother(SmothersAgain);
        ThrowAt(hero, bread, costs, isBurnt: word == TooLate);
    }

    private void ThrowAt(CharacterState hero, SceneObject bread, float costs, bool isBurnt)
    {
        var from = bread.Position;
        var to = hero.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(hero.Object);
        flights.Add(new(bread, ComesBackIn, gone =>
        {
            bread.Position = Maths.Arc(from, to, FliesHigh, gone);
            bread.Angles = new Vector3(Spins * gone, 0, 0);
        }, static () => { }));
        ComeDown(hero, costs, isMet =>
        {
            if (!isMet)
            {
                bread.Alive()?.Destroy();
                return;
            }

            PutOnFace(hero, bread);
            if (isBurnt)
                Soot.On(hero, SootSeconds);
        });
    }

    /// <summary>Off the red, and back in time: nothing is held out before it has come down.</summary>
    private void ComeDown(CharacterState hero, float costs, Action<bool> ends)
    {
        nextAt = Since + ComesBackIn + Pause;
        ComeBackAt(hero, costs, ends: ends, flat: Flattens);
    }

    private void PutOnFace(CharacterState hero, SceneObject bread)
    {
        if (bread == null)
            return;
        bread.LocalScale = new Vector3(OnFaceSize);
        Stuck.On(hero, Bone.Head, bread, OnFace);
        bread.Destroy(SlapSeconds);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(1);
    }

    private void Give(CharacterState hero, Bread bread)
    {
        hero.Object.FaceTo(SeenAt(bread));
        Remove(bread);
        given++;
        SceneBaseManager.instance.Alive()?.Kindle(Kindles);
        var isLast = breads.Count == 0 && batch == Now.Batches.Length - 1 && missed.Count == 0;
        var left = 1 + breads.Count + missed.Count + Now.Batches.Skip(batch + 1).Sum(static later => later.Slices.Length) + Rounds.Skip(round + 1).Sum(static later => later.Slices);
        var word = IsGreat ? isLast ? NotAgain : TurnsOver : isLast ? Last : given == 1 && breads.Count == 0 ? Taken + round % 2 : -1;
        var meets = Swing + Between(hero.Object.Position, bread.Thing.Position) / ShotPace;
        SendButter(hero, bread.Thing, meets);
        flights.Add(new(bread.Thing, meets, static _ => { }, () => Meet(hero, bread, left, word, isLast)));
    }

    /// <summary>One sees what a blow from beside the fire does to bread above it.</summary>
    private void SendButter(CharacterState hero, SceneObject bread, float seconds)
    {
        var from = hero.Object.Position + Vector3.UnitY * Hand;
        var butter = Show(Butter, from);
        flights.Add(new(butter, seconds, gone =>
        {
            butter.Position = Maths.Arc(from, bread.Position - IntoPicture * InFront, ButterHigh, gone);
            butter.Rotation = bread.Rotation;
        }, () =>
        {
            butter.SetParent(bread);
            (butter.LocalPosition, butter.LocalRotation, butter.LocalScale) = (Vector3.UnitZ * InFront, Quaternion.Identity, Vector3.One);
        }));
    }

    private void Meet(CharacterState hero, Bread bread, int left, int word, bool isLast)
    {
        var looks = bread.Thing.GetComponent<ModelRenderer>()!;
        (looks.Tint, looks.Outline) = (Done, Colour.Clear);
        bread.Thing.LocalScale = new Vector3(bread.Size);
        Mind.Feel(Math.Max(0, Guest.hpPercent - ForBlows) / left, HUDType.Crit);
        if (word >= 0)
            Mind.Speak(words[word], WordsSeconds);
        else
            Mind.Hush(); // what he said of another slice would lie over this one
        Throw(bread.Thing, isLast);
        Guest.GetComponent<ModelRenderer>()?.Act("startle");
        Rolling.Dust(bread.Thing.Position);
        FightSounds.Tell("critical", hero);
        ThirdCamera.Shake(1);
        if (isLast && IsGreat)
            Bang.HoldFrame();
    }

    /// <summary>To somebody who is hungry, or up and onto his own head. The great one is only turned over first.</summary>
    private void Throw(SceneObject bread, bool isLast)
    {
        var (from, turned) = (bread.Position, bread.Rotation);
        if (isLast)
        {
            var (seconds, high, neck) = IsGreat ? (GreatUpSeconds, GreatUpHigh, Collar) : (UpSeconds, UpHigh, 1);
            flights.Add(new(bread, seconds, gone => Turn(MathF.Min(1, gone / Bang.Hangs), Bang.Slam(from, Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * neck), high, gone)), () => Land(bread)));
            return;
        }

        if (IsGreat)
        {
            flights.Add(new(bread, TurnsOverSeconds, gone =>
            {
                Turn(gone, Maths.Arc(from, from, TurnsOverHigh, gone));
                if (gone > 0.5f)
                    bread.GetComponent<ModelRenderer>()!.Tint = White; // its other side, which he holds out next
            }, bread.Destroy));
            return;
        }

        // Friends are hungry, too, and can't wait: they leap for it.
        var friend = ++fed % 2 == 1 ? Friends.ElementAtOrDefault(fed / 2 % 2) : null;
        var eater = friend != null ? friend.GetComponent<ModelRenderer>() : SceneBaseManager.instance.Alive()?.Hungry(fed);
        if (friend != null)
            Mind.CallLater(() =>
            {
                if (friend.IsStanding())
                    HopTo(friend, friend.Object.Position + Vector3.Normalize(BattleUtil.Flat(Middle - friend.Object.Position)) * Catches);
            }, FliesSeconds / 2);
        flights.Add(new(bread, FliesSeconds, gone => Turn(gone, Maths.Arc(from, (eater.Alive()?.Object.Position ?? Middle + IntoPicture) + Vector3.UnitY * Mouth, FliesHigh, gone)), () =>
        {
            bread.Destroy();
            if (eater.Alive() is { } happy)
                Feed(happy);
        }));

        void Turn(float gone, Vector3 place)
        {
            bread.Position = place;
            if (Greatest <= bread.LocalScale.X)
                bread.Rotation = turned * Maths.Turn(360 * gone, Vector3.UnitX) * Maths.Turn(180 * gone, Vector3.UnitY);
            else
                bread.Angles = new Vector3(Spins * gone, Spins * gone / 3, 0);
        }
    }

    /// <summary>Butter side down, and on top of what he wears already.</summary>
    private void Land(SceneObject bread)
    {
        var isGreat = bread.LocalScale.X >= Greatest;
        bread.Destroy();
        var hat = Show(Buttered, Guest.Object.Position, isGreat ? CollarSize : Guest.Object.LocalScale.X);
        if (Guest.GetComponent<ModelRenderer>() is { } body)
        {
            hat.SetParent(body.Object, Keep.World); // his last picture shows it, too
            Stuck.On(body, Bone.Chest, hat, isGreat ? AroundNeck : OnHead + Vector3.UnitY * (HatHigh * hats.Count));
        }

        hats.Add(hat);
        FightSounds.Tell("gear-hook", Guest);
        Mind.Crash(isGreat ? 5 : 2);
        Bang.Flatten(Guest);
        Pose("stagger");
        hasLanded = isGreat;
    }

    /// <summary>Somebody around the fire can't wait for theirs.</summary>
    private void CallForMore()
    {
        if (SceneBaseManager.instance.Alive()?.Hungry(given) is { } calls)
            FightWords.Say(calls.Object, TI18N.GetLang("HungryCalls"), WordsSeconds);
    }

    private void Feed(ModelRenderer happy)
    {
        happy.Act("eats");
        FightSounds.Tell("gear-hook", Guest);
        var held = Show(Slice, happy.Object.Position, Bitten);
        held.GetComponent<ModelRenderer>()!.Tint = Done;
        Stuck.On(happy, Bone.Head, held, AtMouth); // whatever their hands hold
        held.Destroy(EatsSeconds); // and gone
    }

    /// <summary>A slice in the air.</summary>
    private sealed class Flight(SceneObject thing, float seconds, Action<float> moves, Action lands)
    {
        private readonly float begun = Time.Seconds;

        public SceneObject Thing => thing;

        /// <summary>True once it is there.</summary>
        public bool Go()
        {
            var gone = Math.Min(1, (Time.Seconds - begun) / seconds);
            moves(gone);
            if (gone < 1)
                return false;
            lands();
            return true;
        }
    }
}
