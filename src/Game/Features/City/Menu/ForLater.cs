using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a newcomer has no use for yet: it comes to the town's screen at a level of its own.</summary>
public sealed class ForLater : Component
{
    public int Level;
    public SceneObject[] Things = [];

    /// <summary>Stands there until then.</summary>
    public SceneObject? Until;

    private readonly HashSet<SceneObject> away = [];

    /// <summary>Whoever else shows one of them meanwhile finds it there later.</summary>
    protected override void OnLateFrame()
    {
        var isEarly = UI_Setting.IsQuiet && playerData.GetInstance().selfData.level < Level;
        if (Until != null)
            Until.Active = isEarly;
        if (isEarly)
        {
            foreach (var thing in Things)
            {
                if (thing == null || !thing.Active)
                    continue;
                away.Add(thing);
                thing.Active = false;
            }

            return;
        }

        foreach (var thing in away)
        {
            if (thing != null)
                thing.Active = true;
        }

        away.Clear();
    }
}
