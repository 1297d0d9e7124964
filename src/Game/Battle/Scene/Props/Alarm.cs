using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player guards is struck behind their back: they are told what, a ring shows it, the arrow leads there. Who comes in time finds those
/// who strike it off their guard, and it recovers a little. One calls at a time: the
/// next waits for its turn, and who comes then gives back what that has cost it. Nobody hears it on auto.
/// </summary>
/// <param name="words">Names what is struck.</param>
internal sealed class Alarm(Func<CharacterState, string> words)
{
    /// <summary>Who is this near knows already, and who comes this near has come.</summary>
    private const float Away = 4, There = 2.5f;

    private const long Relieved = 306000011;
    private const float Patience = 9, Pause = 5, Around = 4.5f, RingSize = 2.2f, Relief = 0.1f;

    private CharacterState? ward, waiting;
    private SceneObject? ring;
    private float ends, next;

    /// <summary>The health with which the next began to wait, and that with which the one who calls did.</summary>
    private int before, owed;

    /// <summary>Where help is wanted.</summary>
    public SceneObject? Calls => ward.Alive()?.Object;

    /// <summary>Somebody has struck what is guarded.</summary>
    public void Hear(CharacterState struck)
    {
        if (SceneBaseManager.instance.Alive() is { isDungeonsEnd: true } || CharacterManager.Steered is not { } hero || Distance(hero, struck) < Away)
            return;
        if (ends > 0 || Time.Seconds < next)
        {
            if (struck != ward && waiting == null)
                (waiting, before) = (struck, struck.currentHp);
            return;
        }

        (ward, ends) = (struck, Time.Seconds + Patience);
        ring = new SceneObject("Alarm", struck.Object.Parent) { Position = struck.Object.Position, LocalScale = new Vector3(RingSize) };
        ring.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/ring_help");
        CharacterManager.GetOrCreate().ShowTip(words(struck));
    }

    /// <summary>Looks whether the hero has come.</summary>
    public void Look(SceneBaseManager scene)
    {
        if (ends == 0)
        {
            if (waiting.Alive() is { isDie: false } second && Time.Seconds >= next)
            {
                waiting = null;
                Hear(second);
                owed = ends > 0 ? before : 0;
            }

            return;
        }

        if (!scene.isDungeonsEnd && ward != null && !ward.isDie && Time.Seconds < ends && CharacterManager.Steered is { } hero)
        {
            if (ring != null)
                ring.Position = ward.Object.Position;
            if (Distance(hero, ward) > There)
                return;
            ward.Hp(-Math.Max((int)(ward.maxHp * Relief), owed - ward.currentHp), HUDType.Cure, false, null, false);
            foreach (var foe in scene.enemy.ToArray())
            {
                if (foe != null && !foe.isDie && Distance(foe, ward) < Around)
                    foe.AddStatesOf(Relieved, hero);
            }
        }

        ring.Alive()?.Destroy();
        (ward, ring, ends, next, owed) = (null, null, 0, Time.Seconds + (waiting == null ? Pause : 0), 0);
    }

    private static float Distance(CharacterState one, CharacterState other) =>
        Vector3.Distance(one.Object.Position with { Y = 0 }, other.Object.Position with { Y = 0 });
}
