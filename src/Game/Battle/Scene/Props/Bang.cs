using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a joke has built up to lands, and all land alike: the picture is held as they touch, with a flash between them. Then stars, dust and whatever somebody has with them fly off, and friends start at it, and laugh.
/// One only sees it; what it does to anybody is said by whoever has built it up.
/// </summary>
internal static class Bang
{
    /// <summary>Seconds as the player counts them for which the world all but stands still, and as the game does for which it is slow after that.</summary>
    private const float HeldSeconds = 0.13f, Held = 0.02f, SlowSeconds = 0.12f, Slow = 0.35f;

    private const string Burst = "Effect/Prefabs/Item/bang";
    private const float BurstSeconds = 1, BurstHigh = 0.8f, Ahead = 1.6f;

    private const float FlatSeconds = 0.16f;

    /// <summary>After this share of its way what <see cref="Slam">comes down on a head</see> does so.</summary>
    public const float Hangs = 0.82f;

    /// <summary>Who lies flat isn't flat.</summary>
    private const float Thick = 0.15f;

    /// <summary>From so near friends start at it, and so long after it they see the joke.</summary>
    private const float Near = 6, Laughs = 0.7f;

    /// <summary>So many things fly off somebody, in such a fan towards the player; by their height how wide they are, how fast, and how far over his face they begin, which is to be seen. They are gone after so long.</summary>
    private const int Things = 3;
    private const float Fan = 62, Wide = 0.32f, Fast = 1.5f, LiesSeconds = 2.8f, OverFace = 0.35f;

    /// <param name="strength">Of the eight by which the picture shakes.</param>
    /// <param name="burst">What is seen there: in water it splashes.</param>
    public static void At(Vector3 place, int strength, string burst = Burst)
    {
        EffectPool.Instance.ShowAtOnce(burst, burst == Burst ? BeforeBodies(place) : place, BurstSeconds); // water is where it is
        ThirdCamera.Shake(strength);
        Bystanders.Feel(place);
        foreach (var friend in SceneBaseManager.instance.Alive()?.players ?? [])
        {
            if (!friend.IsStanding() || friend == CharacterManager.Steered || !BattleUtil.ReachPos(friend.Object.Position, place, Near) || friend.GetComponent<ModelRenderer>() is not { } body)
                continue;
            body.Act("startle");
            friend.CallLater(() => body.Alive()?.Act("laugh"), Laughs);
        }

        HoldFrame();
    }

    /// <summary>The same at their head, as one sees it, and what sits on that.</summary>
    public static void AtHead(CharacterState who, int strength)
    {
        if (who.GetComponent<ModelRenderer>() is { } body)
            At(body.DrawnAt(Bone.Head).Translation - Vector3.UnitY * BurstHigh, strength);
    }

    /// <summary>The player's weapon meets what has flown at them, and it goes the other way from then on: one sees where, with the same halt, and hears it.</summary>
    public static void SendBack(CharacterState hero, Vector3 place, int strength)
    {
        EffectPool.Instance.ShowAtOnce(Burst, BeforeBodies(place) - Vector3.UnitY * BurstHigh, BurstSeconds);
        Rolling.Dust(place);
        FightSounds.Tell("critical", hero);
        ThirdCamera.Shake(strength);
        HoldFrame();
    }

    /// <summary>The same place in the picture, but before those who meet there: their bodies would hide the flash between them.</summary>
    private static Vector3 BeforeBodies(Vector3 place) => Camera.Main is { } camera ? Maths.MoveTowards(place, camera.Object.Position, Ahead) : place;

    /// <summary>Something heavy comes down on somebody's head: it presses them flat, and they spring up again.</summary>
    public static void Flatten(CharacterState who)
    {
        foreach (var skin in who.GetSkins())
            skin.Alive()?.Toss(default, FlatSeconds);
    }

    /// <summary>Where something is on its way onto a head: up it goes, hangs over it for a moment, and comes down with all its weight.</summary>
    /// <param name="high">So high over it, in the picture.</param>
    public static Vector3 Slam(Vector3 from, Vector3 to, float high, float gone)
    {
        const float up = 0.5f;
        var over = to + Vector3.UnitY * high;
        if (gone < Hangs)
            return Maths.Arc(from, over, high / 2, 1 - MathF.Pow(1 - MathF.Min(1, gone / up), 2));
        return Vector3.Lerp(over, to, MathF.Pow((gone - Hangs) / (1 - Hangs), 2));
    }

    /// <summary>The world holds its breath as a great blow falls: first one sees who touches whom, then what becomes of it.</summary>
    /// <param name="slow">So long it is slow after that.</param>
    public static void HoldFrame(float slow = SlowSeconds)
    {
        if (CharacterManager.Steered is { } hero && EffectBossWarn.Awaits(hero))
            return; // who steps off red ground now would hardly move
        Time.Factor = Held;
        CDTimer.GetInstance().AddCD(HeldSeconds, (_, _) =>
        {
            if (Time.Factor != Held)
                return; // something greater has begun
            Time.Factor = Slow;
            CDTimer.GetInstance().AddCD(slow, static (_, _) => Time.Factor = Time.Factor == Slow ? 1 : Time.Factor);
        }, isRealTime: true);
    }

    /// <summary>What comes next goes at its own pace.</summary>
    public static void LetGo()
    {
        if (Time.Factor is Held or Slow)
            Time.Factor = 1;
    }

    /// <summary>What a guest has with him flies off his head, and lies there for a moment.</summary>
    public static void Shed(SceneObject who)
    {
        var tall = ThirdCamera.HeightOf(who);
        if (who.GetComponent<ModelRenderer>() is not { } body || ThirdCamera.instance.Alive() is not { } camera || Spill.ThingOf(body, tall * Wide) is not var (looks, size))
            return;
        for (var n = 0; n < Things; n++)
            LooseThings.Throw(looks, body.Face + Vector3.UnitY * (tall * OverFace), size, Maths.Towards(Maths.Bearing(-camera.IntoPicture) + Fan * (n - (Things - 1) / 2f)), tall * Fast, LiesSeconds);
    }

    /// <summary>Somebody is knocked off their feet: one sees them fly there and come down on their back, with their weight. There they lie until they <see cref="GetUp"/>.</summary>
    public static void KnockOver(SceneObject who, Vector3 to)
    {
        var (from, middle) = (who.Position, ThirdCamera.HeightOf(who) / 2);
        who.Position = to;
        if (who.GetComponent<ModelRenderer>() is not { } body)
            return;
        body.HasWeight = true;
        body.Hop(from);
        var lands = body.Roll(BattleUtil.Flat(to - from), 0.25f, middle, Thick - middle, falls: true);
        body.CallLater(() => Rolling.Dust(to), lands);
    }

    public static void GetUp(SceneObject who, Vector3 to)
    {
        var from = who.Position;
        who.Position = to;
        who.GetComponent<ModelRenderer>().Alive()?.Hop(from);
        who.GetComponent<ModelRenderer>().Alive()?.Roll(BattleUtil.Flat(from - to), 0, ThirdCamera.HeightOf(who) / 2, 0);
    }
}
