using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What turns are made with: places as one sees them, things that are shown, what the guest and the others do.
internal abstract partial class BossTurn
{
    private const float NearEnough = 0.6f;

    /// <summary>Marks as those of acts, and what happens to whom something bowls over.</summary>
    protected const long RedCircle = Boss_AI.Circle, RedLane = Boss_AI.Lane, RedRing = 306000045, Thrown = 306000027;

    /// <summary>So soon what went wrong comes back at the hero.</summary>
    protected const float ComesBackIn = 1.1f;

    private SkillStatus struckWith;
    private float blowAt = float.MinValue;
    private EffectBossWarn? reach;
    private float pouncedAt;
    private bool hasCaught, hasCalled;

    /// <summary>Away from whoever looks on.</summary>
    protected static Vector3 IntoPicture => ThirdCamera.Into;

    /// <summary>As it is seen, to the side on which the player's hero is: what happens between the two shows best there.</summary>
    protected Vector3 HerosSide
    {
        get
        {
            var right = Maths.RightOf(IntoPicture);
            return CharacterManager.Steered is { } hero && Vector3.Dot(hero.Object.Position - Middle, right) < 0 ? -right : right;
        }
    }

    /// <summary>The way nearest to this one in which he can look without turning his back on the player.</summary>
    internal static Vector3 FromTheSide(Vector3 way)
    {
        var us = Maths.Bearing(-IntoPicture);
        return Maths.Towards(us + Math.Clamp(MathF.IEEERemainder(Maths.Bearing(way) - us, 360), -Bodies.FromTheSide, Bodies.FromTheSide));
    }

    /// <summary>Those who fight beside the player's hero.</summary>
    protected static IEnumerable<CharacterState> Friends =>
        (SceneBaseManager.instance.Alive()?.players ?? []).Where(static hero => hero.IsStanding() && hero != CharacterManager.Steered);

    protected static float Between(Vector3 one, Vector3 other) => BattleUtil.V3ToV2Dis(one, other);

    /// <summary>Where one can stand, so near to a place, or else the other one.</summary>
    protected static Vector3 Ground(Vector3 place, float near, Vector3 other) => Navigation.Nearest(place, out var ground, near) ? ground : other;

    /// <summary>So far beyond the middle of his floor, and so far to the right, as one sees it: beyond it nobody hides him.</summary>
    protected Vector3 Beyond(float far, float right = 0)
    {
        var way = IntoPicture;
        return Ground(Mind.MiddleOfFloor + way * far + Maths.RightOf(way) * right, 1, Mind.MiddleOfFloor);
    }

    /// <summary>Somewhere around him where one can stand.</summary>
    protected Vector3 Around(float degrees, float far) =>
        Ground(Middle + Maths.Towards(degrees, far), far, Middle);

    /// <summary>Nothing that one sees: somebody goes there, or the arrow leads there.</summary>
    protected SceneObject Goal(Vector3 place) => new("Goal", guest.Object.Parent) { Position = place };

    /// <summary>Shows a thing somewhere in his hall.</summary>
    protected SceneObject Show(string model, Vector3 place, float size = 1) =>
        new SceneObject(model, guest.Object.Parent) { Position = place, LocalScale = new Vector3(size) }.LookLike(model);

    /// <summary>Where whoever plays is wanted: large, and on top of any planks.</summary>
    protected SceneObject ShowRing(Vector3 place, float size = 1.6f) => Signs.Stand(guest.Object.Parent!, place + Vector3.UnitY * OverPlanks, size);

    /// <summary>The same where they are to strike as it closes.</summary>
    protected ClosingRing ShowClosing(Vector3 place) => new(guest.Object.Parent!, place + Vector3.UnitY * OverPlanks);

    private const float OverPlanks = 0.1f;

    /// <summary>Which of several things a blow is for, whatever is in it: the one towards which its hero runs or looks, and whoever stands right at one means that, whichever way they look.</summary>
    /// <param name="far">How far from the hero one is.</param>
    protected SceneObject? MeantOf(IEnumerable<SceneObject> things, CharacterState hero, float atOne, Func<SceneObject, float> far)
    {
        const float aside = 0.4f, ahead = 3; // whoever runs means none that lies further aside, as a cosine; that they look there counts for so many paces
        Vector3? runs = EasyTouchMove.instance.Alive() is { Meant: var to } && to != default ? to : null;
        var way = Way(default, runs ?? hero.Object.Forward, IntoPicture);
        return things.Where(thing => runs == null || Towards(thing) > aside).MinBy(thing => far(thing) - ahead * Towards(thing));

        float Towards(SceneObject thing) => far(thing) < atOne ? 1 : Vector3.Dot(Way(hero.Object.Position, thing.Position, way), way);
    }

    /// <summary>One sees which it is by the same light line that any foe has whom one strikes.</summary>
    protected void ShowMeant(IEnumerable<SceneObject> things, SceneObject? meant)
    {
        foreach (var thing in things)
        {
            var looks = thing.GetComponent<ModelRenderer>()!;
            (looks.Outline, looks.StandsOut, looks.Contour) = (thing == meant ? ThirdCamera.Aimed : Colour.Clear, thing == meant, guest.GetComponent<ModelRenderer>()!.Contour);
        }
    }

    /// <summary>Puts a thing on him, made for his size.</summary>
    protected SceneObject PutOn(string model, Bone bone, Vector3 at)
    {
        var made = Show(model, guest.Object.Position, guest.Object.LocalScale.X);
        Stuck.On(guest, bone, made, at);
        return made;
    }

    protected void Say(string text, float seconds) => mind.Speak(TI18N.GetLang(text), seconds);

    /// <summary>The same where it comes again: each time another of its lines, and the last from then on.</summary>
    /// <param name="atOnce">Also while his body shows what has become of him.</param>
    protected void Say(string text, int time, float seconds, bool atOnce = false)
    {
        var lines = TI18N.GetLang(text).Split('|');
        mind.Speak(lines[Math.Min(time, lines.Length - 1)], seconds, atOnce);
    }

    /// <summary>Who has leapt out of the picture isn't heard: he says what this is about as soon as it has followed him.</summary>
    protected void SayOnceSeen()
    {
        const float follows = 0.6f, seconds = 2.4f;
        if (act.says.Length == 0)
            return;
        mind.CallLater(() =>
        {
            if (!IsOver)
                mind.Speak(act.says, seconds);
        }, follows);
    }

    /// <summary>What the player has just done to him costs him this share of all health.</summary>
    protected void Cost(float share, HUDType number = HUDType.Crit) => mind.Feel(share, number);

    /// <summary>The same, where it happens again and again: no moment of its own, only a plain number.</summary>
    protected void CostPlainly(float share) => mind.Feel(share, HUDType.DamagePlayer);

    /// <summary>He does a clip of his own.</summary>
    protected void Pose(string clip, bool isQuick = false) => guest.GetComponent<ModelRenderer>().Alive()?.Act(clip, isQuick: isQuick);

    /// <summary>Somebody does a clip, and again once it has ended. Asked in each picture.</summary>
    protected static void Repeat(SceneObject who, string clip, bool isQuick = false) => who.GetComponent<ModelRenderer>().Alive()?.Keep(clip, isQuick);

    /// <summary>Beside the hero as one sees them, where most of the floor is, with nothing in between that they would have to walk round.</summary>
    protected Vector3 FreeBeside(CharacterState hero, float far)
    {
        const float near = 0.3f;
        var here = hero.Object.Position;
        foreach (var ways in (float[][])[[75, -75, 50, -50, 100, -100], [25, -25]])
        {
            var free = ways.Select(way => here + Maths.Towards(Maths.Bearing(IntoPicture) + way, far)).Where(place => Navigation.Nearest(place, out _, near) && !Navigation.Ray(here, place, out _)).ToArray();
            if (free.Length > 0)
                return free.MinBy(place => Between(place, mind.MiddleOfFloor));
        }

        return Ground(Middle, 2, here);
    }

    /// <summary>He looks at whoever plays.</summary>
    protected void FaceUs() => guest.Object.LookAt(guest.Object.Position - IntoPicture);

    protected void Dye(Vector3 colour, float share) => guest.Dye(colour, share);

    /// <summary>He flies, head over heels.</summary>
    /// <param name="gone">How much of the way he has behind him.</param>
    protected void Fling(Vector3 from, Vector3 to, float high, float turns, float gone)
    {
        guest.Object.Position = Maths.Arc(from, to, high, gone);
        mind.Roll(to - from, turns * gone);
    }

    /// <summary>What he does costs a hero so much health, and whoever steers a clear bite (HeroTeamScene.Bite). It leaves them a little, and the next one takes that, too. One sees that it has hit them.</summary>
    /// <param name="flat">So long it presses them down.</param>
    protected void Hurt(CharacterState hero, float health, float flat = CharacterState.Halt)
    {
        const float first = 1.4f, dearer = 2, spared = 0.12f;
        var more = StoryRules.SlipsBite ? MathF.Min(MathF.Max((StoryRules.SlipsAreDear ? dearer : first) * health, HeroTeamScene.Bite * hero.maxHp), HeroTeamScene.MostFrom(hero, spared)) : 0;
        var isSteered = hero == CharacterManager.Steered; // whoever falls by it isn't any more, and was hit all the same
        hero.Hp((int)MathF.Max(health, more), HUDType.DamageEnemy, true, guest, false);
        if (!isSteered)
            return;
        Battle?.NoteBite();
        if (!hero.isDie)
            hero.BowlOver(BattleUtil.Flat(hero.Object.Position - guest.Object.Position), flat);
    }

    /// <summary>He pounces on whoever he is after, once they are so near: where they stand then the ground is red, and stays so until he comes down there. Asked in each picture.</summary>
    /// <param name="rests">For so long he leaves them alone after that.</param>
    /// <returns>He has come down on them.</returns>
    protected bool HasCaught(CharacterState hero, float near, float rests)
    {
        const float seconds = 0.9f, wide = 1.2f, high = 0.8f;
        reach = reach.Alive() ?? Goal(Middle).AddComponent<EffectBossWarn>();
        if (reach.IsFree && Since > pouncedAt + rests && Between(guest.Object.Position, hero.Object.Position) < near && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, wide))
        {
            var place = hero.Object.Position;
            reach.Init(AISkillHandler.GetNode(RedCircle)!, guest, place, seconds, size: new Vector2(wide), lands: mark => (pouncedAt, hasCaught) = (Since, !hero.isDie && mark.Meets(hero)));
            mind.ComeAlong(high, 0, place, seconds);
        }

        (var isCaught, hasCaught) = (hasCaught, false);
        return isCaught;
    }

    /// <summary>He is in the air, or has just come down on them: no patience ends before that.</summary>
    private bool IsPouncing => hasCaught || reach.Alive() is { IsFree: false };

    /// <summary>He is after nobody now, nor at once again.</summary>
    protected void EndReach()
    {
        reach.Alive()?.Cancel();
        (pouncedAt, hasCaught) = (Since, false);
    }

    /// <summary>What went wrong comes back at the player's hero: where they stand now the ground is red, and whoever is off it in time pays nothing.</summary>
    /// <param name="thing">What comes down there.</param>
    /// <param name="ends">What becomes of it, and whether it has met them.</param>
    /// <param name="flat">What is large presses them down for longer.</param>
    /// <param name="reachesHim">The way to him is red, too.</param>
    protected EffectBossWarn ComeBackAt(CharacterState hero, float health, string? thing = null, float size = 1, Action<bool>? ends = null, float flat = CharacterState.Halt, bool reachesHim = false)
    {
        const float seconds = ComesBackIn, wide = 0.95f;
        var (place, way) = (hero.Object.Position, BattleUtil.Flat(guest.Object.Position - hero.Object.Position));
        if (reachesHim)
            place -= Vector3.Normalize(way) * wide;
        var red = Goal(place).AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(reachesHim ? RedLane : RedCircle)!, guest, place, seconds, reachesHim ? Maths.Bearing(way) : null, size: new Vector2(wide, reachesHim ? way.Length() + wide : wide), lands: mark =>
        {
            var isMet = !hero.isDie && mark.Meets(hero);
            if (isMet)
                Hurt(hero, health, flat);
            ends?.Invoke(isMet);
            mind.CallLater(() => mark.Object.Alive()?.Destroy(), seconds);
        });
        if (thing != null && guest.Object.Parent is { } hall)
            Falling.Over(red, hall, thing, size);
        return red;
    }

    /// <summary>Their own mind rests, or they fight on.</summary>
    protected static void Rest(CharacterState friend, bool isResting)
    {
        if (friend != null && friend != CharacterManager.Steered && friend.GetComponent<BasePlayerAI>().Alive() is { } own)
            own.Enabled = !isResting;
    }

    /// <summary>All of them leave off fighting, and are there for something else.</summary>
    protected static List<SceneObject> FriendsAtRest()
    {
        var all = Friends.ToList();
        all.ForEach(static friend => Rest(friend, true));
        return all.ConvertAll(static friend => friend.Object);
    }

    /// <summary>A friend goes there, or beside it while the ground is marked, and waves, or does something else. Without anything they play along (Bodies.Along.cs).</summary>
    protected static void Await(CharacterState friend, Vector3 place, string? does = "wave")
    {
        const float aside = 1.3f;
        Rest(friend, true);
        if (EffectBossWarn.IsMarkedFor(friend, place))
            place = Enumerable.Range(0, 8).Select(turn => Ground(place + Maths.Towards(turn * 45, aside), 0.3f, place))
                .OrderBy(free => Between(free, friend.Object.Position)).FirstOrDefault(free => !EffectBossWarn.IsMarkedFor(friend, free), place);
        if (friend.GetComponent<BasePlayerAI>().Alive()?.aiSkillHandler is not { } legs)
            return;
        if (!BattleUtil.ReachPos(friend.Object.Position, place, NearEnough))
        {
            legs.WalkTo(place);
            return;
        }

        legs.Stand(true);
        if (does != null)
            Repeat(friend.Object, does);
    }

    /// <summary>A friend whom the player has just called drops in there, wherever their caller stands. Asked in each picture.</summary>
    protected bool HasDroppedIn(CharacterState hero, Vector3 place)
    {
        (var wasThere, hasCalled) = (hasCalled, hero.Summon.Alive() is { Object.Active: true });
        if (!hasCalled || wasThere)
            return false;
        var called = hero.Summon!.Object;
        called.Position = Ground(place, 1, called.Position);
        called.FaceTo(guest.Object.Position);
        return true;
    }

    /// <summary>They are seen to leap there.</summary>
    protected static void HopTo(CharacterState hero, Vector3 place) => hero.HopTo(place);

    /// <summary>The player's blow at him had begun before he was to get up: he lies there until it has landed.</summary>
    /// <param name="until">Seconds since his trick began.</param>
    protected bool IsMetInTime(float until) => CharacterManager.IsStrikingSince(guest, Engine.Time.Seconds - (Since - until));

    /// <summary>Friends look on from beyond him, where they stand on nothing that the player needs.</summary>
    protected void StandBack(float far = 2.6f, float apart = 1.7f, float aside = 0)
    {
        var side = apart;
        if (guest.IsOpen)
        {
            ComeBack(); // now everybody strikes
            return;
        }

        foreach (var friend in Friends)
        {
            Await(friend, Beyond(far, aside + side), does: null);
            side = -side;
        }
    }

    protected static void ComeBack()
    {
        foreach (var friend in Friends)
            Rest(friend, false);
    }

    /// <summary>The player's hero is at a blow or a skill.</summary>
    protected static bool Strikes(CharacterState hero) => hero.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;

    /// <summary>What one blow brings counts once, in the game's own time: while he has to dance that of his trick stands still, and blows count all the same.</summary>
    protected bool IsNewBlow(float apart)
    {
        if (Engine.Time.Seconds < blowAt + apart)
            return false;
        blowAt = Engine.Time.Seconds;
        return true;
    }

    /// <summary>They have just begun one: each counts once. Asked in each picture.</summary>
    protected bool StrikesAnew(CharacterState hero)
    {
        (var before, struckWith) = (struckWith, hero.mCurSkillStatus);
        return Strikes(hero) && struckWith != before;
    }
}
