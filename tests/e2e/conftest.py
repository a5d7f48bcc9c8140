import pytest

from editor import MAIN_TITLE, SETTINGS, Editor
from screen import wait_until_closed


@pytest.fixture
def start(tmp_path):
    """Starts the editor with the given arguments. The runs of one test share their settings, which start afresh."""
    (tmp_path / "config/qorsoft").mkdir(parents=True)
    (tmp_path / "config/qorsoft/registry.conf").write_text(SETTINGS)
    started = []

    def start_editor(*arguments, **options):
        started.append(Editor(tmp_path, *arguments, **options))
        return started[-1].wait_until_ready()

    yield start_editor
    for editor in started:
        editor.kill()
    wait_until_closed(MAIN_TITLE)


@pytest.fixture
def editor(start):
    return start()
