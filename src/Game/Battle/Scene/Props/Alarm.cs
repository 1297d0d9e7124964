using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player guards is struck behind their back: they are told what, a ring shows it, the arrow leads there. Who comes finds those
/// who strike it off their guard, and it recovers a little. One calls at a time, until somebody comes or nobody strikes it any more; the
/// next waits for its turn, and who comes then gives back what that has cost it. Nobody hears it on auto.
/// </summary>
/// <param name="words">Names what is struck.</param>
internal sealed class Alarm(Func<CharacterState, string> words)
{
    /// <summary>Who comes this near has come.</summary>
    private const float There = 2.5f;

    private const long Relieved = 306000011;
    private const float Quiet = 3, Pause = 5, Around = 4.5f, RingSize = 2.2f;

    /// <summary>Who waits and has lost so much more takes the place of the one who calls.</summary>
    private const float Worse = 0.12f;

    /// <summary>The words stand there as long as the arrow leads there, too.</summary>
    private const float WordsSeconds = 30;

    private CharacterState? ward, waiting;
    private SceneObject? ring;

    /// <summary>When who calls and who waits were struck last, and from when on the next may call.</summary>
    private float struckAt, waitingStruckAt, next;

    /// <summary>The health with which the next began to wait, and that with which the one who calls did.</summary>
    private int before, owed;

    /// <summary>Who is this near knows already.</summary>
    public float Away { get; init; } = 4;

    /// <summary>Who comes gives back such a share of its health at least.</summary>
    public float Relief { get; init; } = 0.1f;

    /// <summary>The hero has come to what called.</summary>
    public event Action<CharacterState>? Answered;

    /// <summary>Where help is wanted.</summary>
    public SceneObject? Calls => ward.Alive()?.Object;

    /// <summary>Somebody has struck what is guarded.</summary>
    public void Hear(CharacterState struck)
    {
        if (SceneBaseManager.instance.Alive() is { isDungeonsEnd: true } || CharacterManager.Steered is not { } hero)
            return;
        if (struck == ward)
            struckAt = Time.Seconds;
        else if (struck == waiting)
            waitingStruckAt = Time.Seconds;
        else if (Distance(hero, struck) < Away)
            return;
        else if (ward == null && Time.Seconds >= next)
            Call(struck, words(struck));
        else if (waiting == null)
            (waiting, waitingStruckAt, before) = (struck, Time.Seconds, struck.currentHp);
    }

    /// <summary>Looks whether the hero has come.</summary>
    public void Look(SceneBaseManager scene)
    {
        if (waiting != null && (waiting.isDie || Time.Seconds > waitingStruckAt + Quiet))
            waiting = null;
        if (ward == null)
        {
            ring.Alive()?.Destroy(); // whose ward is gone
            if (waiting is var second && second != null && Time.Seconds >= next && CharacterManager.Steered is { } near && Distance(near, second) >= Away)
            {
                waiting = null;
                Call(second, words(second));
                owed = before;
            }

            return;
        }

        if (!scene.isDungeonsEnd && !ward.isDie && Time.Seconds < struckAt + Quiet && CharacterManager.Steered is { } hero)
        {
            if (waiting != null && waiting.hpPercent < ward.hpPercent - Worse && Distance(hero, waiting) >= Away)
            {
                ChangePlaces();
                return;
            }

            if (ring != null)
                ring.Position = ward.Object.Position;
            if (Distance(hero, ward) > There)
                return;
            ward.Hp(-Math.Max((int)(ward.maxHp * Relief), owed - ward.currentHp), HUDType.Cure, false, null, false);
            foreach (var foe in scene.enemy.ToArray())
            {
                if (foe.IsStanding() && Distance(foe, ward) < Around)
                    foe.AddStatesOf(Relieved, hero);
            }

            Answered?.Invoke(ward);
        }

        End();
        next = Time.Seconds + (waiting == null ? Pause : 0);
    }

    /// <summary>This one can't wait for its turn.</summary>
    public void Hurry(CharacterState struck, string words)
    {
        End();
        Call(struck, words);
    }

    private void ChangePlaces()
    {
        var (worse, had) = (waiting!, before);
        (waiting, waitingStruckAt, before) = (ward, struckAt, Math.Max(owed, ward!.currentHp));
        Hurry(worse, words(worse));
        owed = had;
    }

    private void End()
    {
        ring.Alive()?.Destroy();
        (ward, ring, owed) = (null, null, 0);
    }

    private void Call(CharacterState struck, string words)
    {
        (ward, struckAt) = (struck, Time.Seconds);
        ring = new SceneObject("Alarm", struck.Object.Parent) { Position = struck.Object.Position, LocalScale = new Vector3(RingSize) }.LookLike("ring_help");
        if (StoryRules.IsStory && SceneUIManager.instance.Alive() is { Deeds: not null })
            DeedLine.Begin(new ShortDeed(words, WordsSeconds, () => Holds() && CharacterManager.Steered is { } hero && !EffectBossWarn.IsMarkedFor(hero, struck.Object.Position)));
        else
            FightWords.Warn(words, WordsSeconds, Holds);

        bool Holds() => ward == struck && SceneBaseManager.instance.Alive()?.Beckons == struck.Object;
    }

    private static float Distance(CharacterState one, CharacterState other) =>
        Vector3.Distance(one.Object.Position with { Y = 0 }, other.Object.Position with { Y = 0 });
}
