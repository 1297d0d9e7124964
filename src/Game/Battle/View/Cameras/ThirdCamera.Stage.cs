using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who fights sees their own hero, who always stands in some light, and a boss: the place around him grows dim, and dimmer while he warns of a blow.
public sealed partial class ThirdCamera
{
    private const float DimInWaves = 0.97f, Dim = 0.94f, DimmerByWarning = 0.83f;

    /// <summary>What surrounds a fight gives up so much of its colours: hero and foes are the brightest there is. With peace they come back.</summary>
    internal const float CalmInFight = 0.4f;
    private const float CalmSeconds = 1.2f;

    /// <summary>By so much the place gets darker while one reads what a blow has cost the hero.</summary>
    private const float DimByWound = 0.25f;

    /// <summary>Light goes quickly and comes back slowly, or it would flicker from one warning to the next. What was darker than that, for a great skill, is soon over.</summary>
    private const float GoingIn = 0.9f, ComingBack = 0.16f;

    /// <summary>States tint a boss; they don't turn him into somebody else.</summary>
    private const float DyeOfBoss = 0.35f;

    /// <summary>More light falls on the player's hero and on a boss, most of it where the place is dark and can't grow much dimmer.</summary>
    private const float Spot = 1.12f, SpotAtNight = 0.5f, Daylight = 4;

    /// <summary>All foes have this share of it.</summary>
    private const float ShareOfFoes = 0.8f;

    /// <summary>Companions have next to none of it: the player's hero stands out among them.</summary>
    private const float ShareOfFriends = 0.1f;

    /// <summary>To what colours lean in a fight: friends keep theirs and are only a little calmer than the hero. Foes are hardly lightened, or they would sink into sand.</summary>
    private static readonly Colour FoesTone = new(1.5f, 1.15f, 0.95f, 0.13f), FriendsTone = new(0.95f, 1.05f, 1.3f, 0.22f);

    /// <summary>Every so many of a crowd are of another colour: it is many people, and not one block. No ground has it, nor has a hero. Whoever towers over a hero is told apart as they are.</summary>
    private const int OthersEvery = 3;
    private static readonly Colour OthersTone = new(0.95f, 0.85f, 1.6f, 0.45f);

    /// <summary>Onlookers are quiet and cool: nobody takes them for fighters.</summary>
    internal static readonly Colour BystandersTone = FriendsTone.WithAlpha(0.45f);

    /// <summary>Who talks or cheers at night is lit like the portrait beside them, from the first moment of a picture on.</summary>
    private const float TalkAtNight = 1;

    /// <summary>Whoever is open stands in the brightest light, at once, and the place around them is as dim as under a warning. More light than that would bleach them.</summary>
    private const float OnOpen = 1.15f, Brightest = 1.35f, AtOnce = 4;

    /// <summary>What hangs higher than this above the ground of a fight throws no shadow on it.</summary>
    public const float HighestShade = 1.25f;

    /// <summary>The ground rises and sinks by steps: each one draws all shadows anew.</summary>
    private const float GroundStep = 0.4f;

    /// <summary>Once there is peace the place is brighter than it was all the time, and a warm light falls on everybody: more of it where it is dark.</summary>
    private const float Bright = 1.08f, BrightAtNight = 1.45f, Sunshine = 0.55f, SunshineAtNight = 2, SunReaches = 5.5f, DawnSeconds = 0.6f;

    private static readonly Colour SunTone = new(1, 0.78f, 0.46f);

    /// <summary>From the guest's feet, towards the player.</summary>
    private static readonly Vector2 SunStands = new(1.5f, 2.4f);
    private LampLight? sunshine;

    private readonly List<ModelRenderer> lit = [], stars = [];
    private ModelRenderer? open;
    private float foesLight = 1;

    private void LightTheStage()
    {
        if (m_Camera == null)
            return;
        CutShadows();
        var (goal, spot) = (1f, 1f);
        stars.Clear();
        open = null;
        var sun = Scenery.Current.Light.Sun;
        var day = Math.Clamp((sun.X + sun.Y + sun.Z) / Daylight, 0, 1);
        foreach (var talker in talkers)
        {
            if (talker.Alive()?.GetComponent<ModelRenderer>() is { } body)
            {
                stars.Add(body);
                if (body.Contour.A > 0)
                    body.Contour = Colour.Clear; // a calmed guest is no longer among the fighters, who lose it by and by
            }

            spot = 1 + TalkAtNight * (1 - day);
        }

        for (var i = 0; isPraising && talkers.Count == 0 && i < winners.Length; i++)
        {
            if (winners[i] != null)
                stars.Add(winners[i]);
            spot = 1 + TalkAtNight * (1 - day);
        }

        var calmed = SceneBaseManager.instance.Alive()?.Risen ?? (Fallen.Alive() ?? GameLibrary.bossBlood.Alive()?.Boss.Alive())?.GetComponent<ModelRenderer>();
        if (isPraising && talkers.Count == 0 && calmed != null)
            stars.Add(calmed);

        var isFighting = talkers.Count == 0 && SceneBaseManager.instance.Alive() is { isFinish: false, isDungeonsEnd: false };
        if (isFighting)
        {
            if (outlined != null)
                stars.Add(outlined);
            spot = Spot + SpotAtNight * (1 - day);
            foesLight = 1 + (spot - 1) * ShareOfFoes;
            if (!IsOnOpenMap && IsAmongFoes(SceneBaseManager.instance!))
                goal = 1 - (1 - DimInWaves) * day;
        }

        if (isFighting && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && boss.groupIndex != CharacterManager.playerCS.Alive()?.groupIndex)
        {
            goal = Dim;
            if (boss.GetComponent<ModelRenderer>() is { } body)
            {
                stars.Add(body);
                if (boss.IsOpen)
                    (open, goal) = (body, DimmerByWarning);
            }

            if (Warns(boss))
                goal = DimmerByWarning;
            goal = 1 - (1 - goal) * day;
        }

        if (Fallen is { } guest && talkers.Count == 0 && !isPraising)
        {
            goal = DimAtFall;
            if (guest.GetComponent<ModelRenderer>() is { } body)
                stars.Add(body);
        }

        goal -= DimByWound * HUDAndHPBarManager.Wound * day;
        var peace = calmed != null ? calmed.Peace : 0;
        Shine(calmed, peace * Maths.Lerp(SunshineAtNight, Sunshine, day));

        goal = Maths.Lerp(Math.Min(goal, 1 - (1 - LightOfBreath) * day), Maths.Lerp(BrightAtNight, Bright, day), peace);
        var calm = isFighting || Fallen != null && talkers.Count == 0 ? CalmInFight * (1 - peace) : 0;
        m_Camera.Calm = Time.Frame <= cutUntil ? calm : Maths.MoveTowards(m_Camera.Calm, calm, CalmInFight * Time.RealDelta / CalmSeconds);
        LightOnly(spot, isFighting);
        LightFriends(isFighting && !IsOnOpenMap, 1 + (spot - 1) * ShareOfFriends);
        m_Camera.Backdrop = Maths.MoveTowards(m_Camera.Backdrop, goal, (goal == DimAtFall || peace > 0 || HUDAndHPBarManager.IsHeroStruck || m_Camera.Backdrop > 1 ? AtOnce : goal < m_Camera.Backdrop || m_Camera.Backdrop < DimmerByWarning ? GoingIn : ComingBack) * Time.RealDelta);
    }

    /// <summary>The warm light of peace stands before whoever has made it.</summary>
    private void Shine(ModelRenderer? on, float strength)
    {
        if (on == null || strength == 0)
        {
            sunshine.Alive()?.Strength = 0;
            return;
        }

        if (sunshine == null)
        {
            sunshine = new SceneObject("Peace").AddComponent<LampLight>();
            (sunshine.Colour, sunshine.Reach, sunshine.Strength) = (SunTone, SunReaches, 0);
        }

        sunshine.Object.Position = on.Foot - IntoPicture * SunStands.X + Vector3.UnitY * SunStands.Y;
        sunshine.Strength = Maths.MoveTowards(sunshine.Strength, strength, Time.RealDelta / DawnSeconds);
    }

    /// <summary>Where one fights lies only the shadow of those who fight and of what stands there: masts, sails and bunting would draw a net over it.</summary>
    private void CutShadows()
    {
        if (m_Camera == null || _MainPlayer == null || IsAmongPeople)
            return;
        var top = _MainPlayer.Position.Y + HighestShade;
        if (MathF.Abs(m_Camera.ShadowTop - top) > GroundStep)
            m_Camera.ShadowTop = top;
    }

    /// <summary>Somebody is fought in this picture.</summary>
    private bool IsAmongFoes(SceneBaseManager scene)
    {
        for (var i = 0; _MainPlayer != null && i < scene.enemy.Count; i++)
        {
            if (scene.enemy[i].Alive() is { isDie: false } foe && BattleUtil.ReachPos(foe.Object.Position, _MainPlayer.Position, FoesNear))
                return true;
        }

        return false;
    }

    /// <summary>Marks of a boss lie on the ground.</summary>
    private static bool Warns(CharacterState boss)
    {
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsBy(boss))
                return true;
        }

        return false;
    }

    /// <summary>Nobody's friends are dark lumps, whatever shade they stand in.</summary>
    private void LightFriends(bool isFighting, float spot)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        for (var i = 0; i < scene.friendly.Count; i++)
        {
            if (scene.friendly[i].Alive()?.GetComponent<ModelRenderer>() is { } body && !lit.Contains(body))
            {
                (body.IsOutOfShade, body.Lit) = (isFighting, Maths.MoveTowards(body.Lit, isFighting ? spot : 1, Time.RealDelta));
                Lean(body, FriendsTone, isFighting);
            }
        }
    }

    private void Lean(ModelRenderer body, Colour tone, bool isFighting) =>
        body.Tone = tone.WithAlpha(Time.Frame <= cutUntil && !isFighting ? 0 : Maths.MoveTowards(body.Tone.A, isFighting ? tone.A : 0, Time.RealDelta));

    /// <summary>Whoever isn't fought any more, or has said enough, steps back out of the light.</summary>
    private void LightOnly(float spot, bool isFighting)
    {
        foreach (var star in stars)
        {
            if (!lit.Contains(star))
                lit.Add(star);
        }

        for (var i = lit.Count - 1; i >= 0; i--)
        {
            if (lit[i] == null)
            {
                lit.RemoveAt(i);
                continue;
            }

            var (body, isStar, isHero) = (lit[i], stars.Contains(lit[i]), lit[i] == outlined && talkers.Count == 0);
            (body.TakesDye, body.Lit) = (isStar && !isHero ? DyeOfBoss : isHero && isGreat ? DyeInBreath : 1, Maths.MoveTowards(body.Lit, !isStar ? 1 : body == open ? Math.Max(spot, Math.Min(spot * OnOpen, Brightest)) : spot, Time.Frame <= cutUntil && !isFighting ? 1 : Time.RealDelta * (open != null ? AtOnce : 1)));
            body.IsOutOfShade = isStar && (isHero || !isFighting);
            if (!isStar && body.Lit == 1)
                lit.RemoveAt(i);
        }
    }
}
