using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What a fight has left in the picture goes before people talk or cheer, and before one sees a guest fall.
public partial class SceneBaseManager
{
    /// <summary>Nobody can touch anything any more, and nothing lies over those who cheer.</summary>
    protected void ClearScreen()
    {
        if (CharacterManager.instance.Alive() is { } commands)
            commands.canControl = false; // keys go on, also held ones
        if (SceneUIManager.instance.Alive() is not { } screen)
            return;
        screen.SetMaskPanel(true);
        screen.HideUI();
        HUDAndHPBarManager.instance.Alive()?.HideNumbers();
    }

    /// <summary>A guest falls: one sees that, and nothing of the fight around it.</summary>
    internal void ClearForFall()
    {
        FadeAll();
        foreach (var hero in Winners())
            hero.Lean(Vector3.UnitZ, 0); // whatever they stood on or in
        foreach (var looks in World.FindComponents<EffectPlayer>())
        {
            if (IsOfFight(looks.Object))
                looks.Clear();
        }

        ShowArrow(false);
        SceneUIManager.instance.Alive()?.HideUI();
    }

    /// <summary>Nothing burns or shines on, nor begins to: the fight is over, and the next picture is another one.</summary>
    private void FadeAll()
    {
        EffectBase.IsFightOver = true;
        EffectBossWarn.HideAll();
        FadeEffects();
        foreach (var hero in Winners())
            Fade(hero.Object);
    }

    internal static void FadeEffects()
    {
        foreach (var looks in World.FindComponents<EffectPlayer>())
        {
            if (looks.Side != EffectSide.Any)
                looks.Clear();
        }

        foreach (var cast in World.FindComponents<EffectTrackBase>())
            Fade(cast.Object);
    }

    /// <summary>What burns in the place itself goes on.</summary>
    private static bool IsOfFight(SceneObject effect) =>
        effect.Parent is not { } above || above == EffectManager.EffectNip || above.GetComponent<CharacterState>() != null || IsOfFight(above);

    private static void Fade(SceneObject lit)
    {
        foreach (var looks in lit.GetComponentsBelow<EffectPlayer>())
            looks.Clear();
    }

    /// <summary>The ring at the hero's feet and the arrow that leads them on are for who steers them, not for those who talk or cheer.</summary>
    internal void ShowArrow(bool isShown)
    {
        foreach (var hero in players.Append(player)) // on an open map there is only that one
        {
            if (hero.Alive()?.Object.Find(DirectionArrow) is { } arrow)
                arrow.Active = isShown && !isFinish && hero == player;
        }

        if (SceneUIManager.instance.Alive()?.guideArrow.Alive() is not { } guide)
            return;
        guide.Enabled = isShown;
        if (!isShown)
            guide.HideArrow();
    }
}
