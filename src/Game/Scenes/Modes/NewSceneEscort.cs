namespace Harbour.Game;

/// <summary>The battle for a cart on its way.</summary>
public partial class NewSceneEscort : SceneBaseManager
{
    public CharacterState? cartCs;
}
