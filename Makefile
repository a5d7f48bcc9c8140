PREFIX ?= /usr/local
JOBS ?= $(shell nproc)
CTEST = ctest --output-on-failure --no-tests=error -j $(JOBS)

.PHONY: build run test sanitize bench lint install clean

build:
	scripts/setup build
	cmake --preset release -DQOR_TESTS=OFF
	cmake --build build/release -j $(JOBS) --target suite

run: build
	build/suite/vardex

test:
	scripts/setup build test
	cmake --preset release -DQOR_TESTS=ON
	cmake --build build/release -j $(JOBS)
	$(CTEST) --test-dir build/release

sanitize:
	scripts/setup build test
	cmake --preset sanitize
	cmake --build build/sanitize -j $(JOBS)
	$(CTEST) --test-dir build/sanitize --label-exclude python

bench:
	scripts/setup build test
	cmake --preset release -DQOR_TESTS=ON
	cmake --build build/release -j $(JOBS)
	cmake --build build/release -j 1 --target bench

lint:
	scripts/setup build test lint
	cmake --preset release -DQOR_TESTS=ON
	git ls-files '*.cpp' '*.h' | xargs clang-format --dry-run --Werror
	run-clang-tidy-16 -quiet -j $(JOBS) -p build/release -extra-arg=-Wno-unknown-warning-option '$(CURDIR)/(src|tools)/'

install: build
	cmake --install build/release --prefix $(PREFIX)

clean:
	rm -rf build
