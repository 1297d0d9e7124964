using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whose wet boots are these? On Anchor Isle they walk ahead from one fight to the next, with nobody in them, and leave prints. Before anybody gets hold of them they leap off the edge.
/// Who looks on sees only the prints.
/// </summary>
internal sealed class WetPrints : Component
{
    /// <summary>Where somebody fights nobody could tell them from the others'.</summary>
    private const float Step = 0.7f, Aside = 0.18f, FromFights = 2.6f, OverGround = 0.03f, Lost = 1;

    /// <summary>They wait until somebody is so near, and keep so far ahead; then a step takes so long.</summary>
    private const float Waits = 7, Ahead = 3.4f, StepSeconds = 0.12f, High = 0.25f;

    /// <summary>With a foe so near nobody looks at boots, nor while foes are up to something, or there is something to read.</summary>
    private const float InFight = 6.5f, Quiet = 0.3f;

    /// <summary>When there was last something to read. What a level begins with comes first.</summary>
    private const float Begins = 2;
    private float readAt;

    private const float LeapSeconds = 0.7f, LeapHigh = 1.3f, Sinks = 2.6f, FarthestEdge = 7, SplashSeconds = 1.5f, WordsSeconds = 2.8f;
    private const int LeastSteps = 5, MostSteps = 14;
    private const string SplashEffect = "Effect/Prefabs/Monster/overboard";

    private readonly List<List<(Vector3 Place, Vector3 Way)>> trails = [];
    private readonly SceneObject[] boots = new SceneObject[2];
    private readonly Vector3[] from = new Vector3[2];
    private int trail, step;
    private float steppedAt, leapsAt = float.MaxValue;
    private Vector3 edge;
    private bool isSaid;

    /// <param name="way">From where the heroes begin to where the guest waits.</param>
    public static void Lay(SceneObject parent, Vector3[] way, IReadOnlyCollection<Vector3> fights)
    {
        var made = new SceneObject("WetBoots", parent).AddComponent<WetPrints>();
        var (left, isLeft, isNew) = (Step, false, true);
        foreach (var (from, to) in way.Zip(way.Skip(1)))
        {
            var (length, ahead) = (Vector3.Distance(from, to), Vector3.Normalize(to - from));
            for (; left < length; left += Step, isLeft = !isLeft)
            {
                var place = from + ahead * left + Maths.RightOf(ahead) * (isLeft ? -Aside : Aside);
                if (fights.Any(fight => BattleUtil.ReachPos(fight, place, FromFights)) || !Navigation.Nearest(place, out var ground, Lost))
                {
                    isNew = true;
                    continue;
                }

                if (isNew)
                    made.trails.Add([]);
                isNew = false;
                if (made.trails[^1].Count == MostSteps)
                    continue;
                made.trails[^1].Add((ground, ahead));
            }

            left -= length;
        }
    }

    protected override void OnStarted() => readAt = Time.Seconds + Begins;

    protected override void OnFrame()
    {
        if (trail == trails.Count || boots[0] == null && CharacterManager.Steered is not null && SceneBaseManager.instance.Alive() is { HasGuestCome: true }) // after him nobody looks at boots
        {
            Enabled = false;
            return;
        }

        if (leapsAt < float.MaxValue)
        {
            Leap();
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            if (CharacterManager.playerCS.Alive() is { } other && BattleUtil.ReachPos(other.Object.Position, trails[trail][step].Place, Waits))
                Print(isFresh: false);
            return;
        }

        if (!Headlines.IsFree || DeedLine.IsUnread || !FightBubble.IsFree)
            readAt = MathF.Max(readAt, Time.Seconds);
        var here = hero.Object.Position;
        if (boots[0] == null)
        {
            if (BattleUtil.ReachPos(here, trails[trail][step].Place, Waits) && SceneBaseManager.instance.Alive() is { isTaskDialoging: false, HasGuestCome: false, Sight: not { IsSeen: true } } && !BattleUtil.FoesNear(here, InFight).Any() && Time.Seconds > readAt + Quiet)
                Appear(hero, here);
            return;
        }

        Walk(here);
    }

    /// <summary>They stand a little ahead, side by side, as if they had waited.</summary>
    private void Appear(CharacterState hero, Vector3 here)
    {
        var way = trails[trail];
        while (step < way.Count - LeastSteps && Vector3.Dot(way[step].Place - here, way[step].Way) < Ahead)
            Print(isFresh: false);
        if (way.Count - step < LeastSteps)
        {
            while (trails.Count > trail && trails[trail] == way)
                Print(isFresh: false);
            return;
        }

        for (var n = 0; n < boots.Length; n++)
        {
            boots[n] = new SceneObject("Boot", Object) { Position = from[n] = way[step + n].Place }.LookLike("wet_boot");
            boots[n].LookAt(boots[n].Position + way[step].Way);
        }

        steppedAt = Time.Seconds;
        if (isSaid)
            return;
        isSaid = true;
        if ("WetBoots_" + GameLibrary.dungeonId is var words && LanguageMgr.Find(words) is not null) // where a guest comes at once nobody would get to the end of it
            Say(hero, words); // at once: there is more to read soon
    }

    private void Walk(Vector3 here)
    {
        var (place, way) = trails[trail][step];
        var foot = step % 2;
        var share = (Time.Seconds - steppedAt) / StepSeconds;
        if (share < 1)
        {
            boots[foot].Position = Maths.Arc(from[foot], place, High, Math.Max(0, share));
            return;
        }

        if (boots[foot].Position != place)
        {
            (boots[foot].Position, from[foot]) = (place, place);
            boots[foot].LookAt(place + way);
            Print(isFresh: true);
            if (trail == trails.Count || step == 0)
                return;
        }

        if (!BattleUtil.ReachPos(here, boots[foot].Position, Ahead))
            return; // they are in no hurry
        steppedAt = Time.Seconds;
    }

    /// <summary>The player's hero has a word for it: they are always in the picture, and nobody runs through what they say.</summary>
    private static void Say(CharacterState hero, string words) =>
        FightWords.Say(hero.Object, TI18N.GetLang(words), WordsSeconds, static () => !GameLibrary.isBossChuChang && SceneBaseManager.instance.Alive() is { HasGuestCome: false }); // once a guest is there nobody looks at boots

    /// <summary>Leaves the next print, and goes on to the next trail after the last.</summary>
    private void Print(bool isFresh)
    {
        var (place, way) = trails[trail][step];
        var print = new SceneObject("Print", Object) { Position = place + Vector3.UnitY * OverGround };
        var looks = print.AddComponent<ModelRenderer>();
        (looks.Model, looks.CastsShadow) = (Resources.Load<Model>("models/wet_print"), false);
        print.LookAt(print.Position + way);
        if (isFresh)
            GrowTween.Begin(print, new Vector3(1.7f, 1, 1.7f), Vector3.One, StepSeconds);
        if (++step < trails[trail].Count)
            return;
        if (boots[0] == null)
        {
            (trail, step) = (trail + 1, 0);
            return;
        }

        if (StoryRules.BootsWait)
        {
            trail = trails.Count;
            if (isFresh)
            {
                CallLater(() =>
                {
                    if (CharacterManager.Steered is { isDie: false } follower)
                        Say(follower, "WetBootsStop");
                }, WordsSeconds); // once one has read what was said of them before
            }

            return;
        }

        (leapsAt, step) = (Time.Seconds, 0);
        edge = EdgeBeside(place, way);
        for (var n = 0; n < boots.Length; n++)
        {
            from[n] = boots[n].Position;
            boots[n].LookAt(boots[n].Position + BattleUtil.Flat(edge - place));
        }
    }

    /// <summary>Both together, and gone.</summary>
    private void Leap()
    {
        var share = (Time.Seconds - leapsAt) / LeapSeconds;
        for (var n = 0; n < boots.Length; n++)
            boots[n].Position = Maths.Arc(from[n], edge + (from[n] - from[0]), LeapHigh, Math.Min(1, share));
        if (share < 1)
            return;
        EffectPool.Instance.Show(SplashEffect, edge, SplashSeconds);
        foreach (var boot in boots)
            boot.Destroy();
        (boots[0], boots[1], leapsAt, trail) = (null!, null!, float.MaxValue, trail + 1);
    }

    /// <summary>Below the nearest edge to either side.</summary>
    private static Vector3 EdgeBeside(Vector3 place, Vector3 way)
    {
        var right = Maths.RightOf(way);
        for (var far = 1f; far < FarthestEdge; far += 0.5f)
        {
            foreach (var side in new[] { right, -right })
            {
                if (!Navigation.Nearest(place + side * far, out var ground, Lost) || !BattleUtil.ReachPos(ground, place + side * far, Step))
                    return place + side * (far + 1) - Vector3.UnitY * Sinks;
            }
        }

        return place + way - Vector3.UnitY * Sinks;
    }
}
