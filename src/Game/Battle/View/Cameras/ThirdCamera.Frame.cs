using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The part of the picture in which one fights: below it lie hints, beside it the buttons, above it a boss's name.
public sealed partial class ThirdCamera
{
    /// <summary>Its edges, from -1 to 1 across the picture: feet stay above the lowest, heads below the highest.</summary>
    private const float Lowest = -0.7f, Highest = 0.74f, Leftmost = -0.52f, Rightmost = 0.34f;

    /// <summary>The hero's feet never leave its calm middle, whoever else wants to be seen: one always knows where to look for oneself.</summary>
    private const float HerosLowest = -0.44f, HerosHighest = -0.1f, HerosLeftmost = -0.2f, HerosRightmost = 0.04f;

    /// <summary>On the way the eye doesn't walk around anybody: there the hero makes a little more room for foes nearer to it.</summary>
    private const float RoomAside = 0.1f, RoomAbove = 0.2f;

    /// <summary>Who stands so far behind the hero is seen above the buttons, beside the portraits.</summary>
    private const float BesidePortraits = -0.62f, FarRight = 0.84f, AboveButtons = 1.2f;

    /// <summary>The hero stays at least so tall, as a share of the picture: who is too far away for that isn't in it.</summary>
    private const float LeastHero = 0.16f;

    /// <summary>On open maps the tracker lies to the left, and foes whom one doesn't fight walk about everywhere: there the hero stays nearer to the middle.</summary>
    private const float OpenHighest = 0.4f, OpenLeftmost = -0.15f;

    /// <summary>Before a boss, who is seen from head to foot, the hero may look smaller and stand a little lower; most so when he has climbed high above them.</summary>
    private const float LeastBeforeBoss = 0.135f, LeastBelowBoss = 0.11f, BossAbove = 1.5f, LowestBeforeBoss = -0.52f, BossFar = 9;

    /// <summary>Who stands so near belongs into it; a boss, and whom the hero fights, from further away, too.</summary>
    private const float FrameNear = 5, FrameFar = 6.5f, FriendsNear = 1.8f;

    /// <summary>Beside so near a tower one fights for it; so wide it is on each side.</summary>
    private const float TowersNear = 3.4f, TowerHalf = 0.6f;

    /// <summary>A cart is wide, and the larger buttons lie to the right.</summary>
    private const float CartHalf = 0.7f;

    /// <summary>Over a head there is a bar, over whoever is out of breath an arrow.</summary>
    private const float BarHeight = 0.35f, ArrowHeight = 0.8f;

    /// <summary>A boss reaches so far to each side, as a share of his height.</summary>
    private const float BossHalf = 0.4f;

    /// <summary>If need be one looks from further away, by steps, up to so much.</summary>
    private const float FrameStep = 0.25f, FrameFurthest = 5;

    /// <summary>Who has to be seen: from the hero to their feet, and how tall they are. Only the first, the hero, the boss and the target need room above.</summary>
    private readonly List<(Vector3 Feet, float Height, bool HasHead)> framed = [];

    /// <summary>Moves a goal of the camera as little as needed for everybody near to stand between hints, buttons and names.</summary>
    private (Vector3 Room, float Back) Frame(SceneObject player, IReadOnlyList<CharacterState> foes, Vector3 goal, float away, float above)
    {
        var into = IntoPicture;
        var near = FightWords.IsHintRead ? FrameFar : FrameNear; // a hint hides nobody who shoots
        framed.Clear();
        framed.Add((FootOf(player) - player.Position, HeightOf(player) + BarHeight, true)); // where they are seen: beside somebody large
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive();
        var target = player.GetComponent<CharacterState>().Alive()?.attackTarget;
        for (var i = 0; i < foes.Count; i++)
        {
            if (foes[i] == null || foes[i].isDie && foes[i] != boss)
                continue;
            var isGreat = foes[i] == boss || foes[i] == target;
            var feet = FootOf(foes[i].Object) - player.Position;
            if (feet.Length() >= (foes[i] == boss ? BossFar : isGreat ? FrameFar : IsOnOpenMap ? 0 : near))
                continue;
            var height = HeightOf(foes[i].Object) + (foes[i].IsOpen ? ArrowHeight : BarHeight);
            if (foes[i] != boss)
            {
                framed.Add((feet, height, isGreat));
                continue;
            }

            // He is seen whole, whatever he does.
            var half = Vector3.Cross(Vector3.UnitY, into) * (HeightOf(foes[i].Object) * BossHalf);
            framed.Add((feet - half, height, true));
            framed.Add((feet + half, height, true));
        }

        // A boss who has fallen is no foe any more, but one looks at him until his bar goes.
        if (boss != null && boss.isDie && !foes.Contains(boss) && FootOf(boss.Object) - player.Position is var fallen && fallen.Length() < BossFar)
            framed.Add((fallen, BarHeight, true));

        // Friends fight where one sees them, unless they have gone far ahead.
        if (SceneBaseManager.instance.Alive() is { } scene)
        {
            for (var i = 0; i < scene.friendly.Count; i++)
            {
                if (scene.friendly[i].Alive() is { isDie: false, isNetworking: false, CharData: HeroData } friend && friend.Object != player
                    && FootOf(friend.Object) - player.Position is var way && way.Length() < FriendsNear)
                    framed.Add((way, HeightOf(friend.Object) + BarHeight, false));
            }

            // So are towers that the hero defends, with all of their width.
            var right = Vector3.Cross(Vector3.UnitY, into);
            for (var i = 0; i < scene.agents.Count; i++)
            {
                if (scene.agents[i].Alive() is { isDie: false, state: Modestatus.Tower } tower && tower.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex
                    && FootOf(tower.Object) - player.Position is var aside && aside.Length() < TowersNear)
                    framed.Add((aside + right * MathF.CopySign(TowerHalf, Vector3.Dot(aside, right)), 0, false));
            }
        }

        // What the hero leads through the fight is looked after, too.
        if (SceneBaseManager.instance.Alive()?.escortNPC.Alive() is { isDie: false } cart && cart.Object != player
            && FootOf(cart.Object) - player.Position is var there && there.Length() < FrameFar)
            framed.Add((there + Vector3.Cross(Vector3.UnitY, into) * CartHalf, 0, false));
        var least = boss == null ? LeastHero : Maths.Lerp(LeastBeforeBoss, LeastBelowBoss, Math.Clamp((FootOf(boss.Object).Y - player.Position.Y) / BossAbove, 0, 1));
        var most = Math.Max(HeightOf(player) / (2 * HalfHeight * least) - _distanceToPlayer, 0);
        away = Math.Min(away, most);
        return Fit(goal, away, above, Math.Min(FrameFurthest, most - away));
    }

    /// <summary>Moves a goal of the camera so that all who are framed stand in that part, if need be seen from further away.</summary>
    private (Vector3 Room, float Back) Fit(Vector3 goal, float away, float above, float further)
    {
        var (into, furthest) = (IntoPicture, away + further);
        var right = Vector3.Cross(Vector3.UnitY, into);
        while (true)
        {
            var (low, high) = Depths(away, above);
            var deep = Within(Vector3.Dot(goal, into), low, high);
            var (left, most) = Sides(away, above, deep);
            var isFound = low <= high && left <= most;
            if (!isFound && away >= furthest && framed.RemoveAll(static one => !one.HasHead) > 0)
                continue; // where there isn't room for all, there is for whom the hero fights
            if (isFound || away >= furthest)
            {
                framed.RemoveRange(1, framed.Count - 1);
                var (lowest, highest) = Depths(away, above, IsOnOpenMap ? OpenHighest : Highest);
                deep = Within(deep, lowest, highest);
                var (leftmost, rightmost) = Sides(away, above, deep, IsOnOpenMap ? OpenLeftmost : HerosLeftmost);
                return (into * deep + right * Within(Within(Vector3.Dot(goal, right), left, most), leftmost, rightmost), away);
            }

            away += FrameStep;
        }

        static float Within(float value, float low, float high) => low > high ? (low + high) / 2 : Math.Clamp(value, low, high);
    }

    /// <summary>Where the eye is seen from the hero while the picture isn't moved, and where it looks.</summary>
    private (Vector3 Eye, Vector3 Forward, Vector3 Up) EyeAt(float away, float above)
    {
        var up = (_angle + above) * Maths.Radians;
        var eye = new Vector3(0, offsetY + MathF.Sin(up) * (_distanceToPlayer + away), 0) - IntoPicture * (MathF.Cos(up) * (_distanceToPlayer + away));
        var forward = Vector3.Normalize(new Vector3(0, _heightOfSet, 0) - eye);
        return (eye, forward, Vector3.Normalize(Vector3.UnitY - forward * forward.Y));
    }

    internal static bool IsOnOpenMap => SceneBaseManager.instance.Alive() is { sceneType: SceneType.FD_SGSL or SceneType.FD_LG };

    private static bool HasBoss => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { };

    private float HalfHeight => MathF.Tan((m_Camera.Alive()?.FieldOfView ?? 40) * Maths.Radians / 2);

    /// <summary>How far into the picture it may be moved: from where nobody's head is too high to where nobody's feet are too low.</summary>
    private (float Low, float High) Depths(float away, float above, float highest = Highest)
    {
        var ((eye, forward, up), into, half) = (EyeAt(away, above), IntoPicture, HalfHeight);
        var (low, high) = (float.MinValue, float.MaxValue);
        for (var i = 0; i < framed.Count; i++)
        {
            var (feet, height, hasHead) = framed[i];
            high = Math.Min(high, Bound(feet, i > 0 ? Lowest : HasBoss ? LowestBeforeBoss : HerosLowest));
            if (i == 0 && !IsOnOpenMap)
                low = Bound(feet, HerosHighest + (HasBoss ? 0 : RoomAbove));
            if (hasHead)
                low = Math.Max(low, Bound(feet + new Vector3(0, height, 0), highest));
        }

        return (low, high);

        // A point is seen at a height of the picture when its way from the eye has no part along this line.
        float Bound(Vector3 point, float edge)
        {
            var line = up - forward * (edge * half);
            return Vector3.Dot(point - eye, line) / Math.Max(Vector3.Dot(into, line), 0.1f);
        }
    }

    /// <summary>The same to the sides, for those on whom buttons might lie: who stands beside or before the hero.</summary>
    private (float Left, float Right) Sides(float away, float above, float deep, float herosLeftmost = HerosLeftmost)
    {
        var ((eye, forward, _), into, wide) = (EyeAt(away, above), IntoPicture, HalfHeight * Input.ScreenWidth / Input.ScreenHeight);
        var right = Vector3.Cross(Vector3.UnitY, into);
        var (left, most, more) = (float.MinValue, float.MaxValue, HasBoss || IsOnOpenMap ? 0 : RoomAside);
        for (var i = 0; i < framed.Count; i++)
        {
            var feet = framed[i].Feet;
            var (side, far) = (Vector3.Dot(feet, right), Vector3.Dot(feet - eye - into * deep, forward) * wide);
            if (i > 0 && Vector3.Dot(feet, into) > AboveButtons)
            {
                left = Math.Max(left, side - far * FarRight);
                most = Math.Min(most, side - far * BesidePortraits);
                continue;
            }

            left = Math.Max(left, side - far * (i == 0 ? HerosRightmost + more : Rightmost));
            most = Math.Min(most, side - far * (i == 0 ? herosLeftmost - more : Leftmost));
        }

        return (left, most);
    }
}
